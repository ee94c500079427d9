#pragma once

#include "kq/util/Screens.h"

#include "engine/Visitor.h"

#include <string>
#include <string_view>
#include <utility>

// Plays the game as a person would, from the first picture into the city. The tests and the tour share it.
class GameVisitor : public virtual engine::Visitor {
public:
	// Starts the client.
	virtual void start() = 0;
	// Starts it and goes past the splash, the loading and the news, to the first login screen.
	void reachLogin();
	// Fills in the account form. The practice server creates accounts that it doesn't know.
	void signIn(const std::string& account, const std::string& password = "secret");
	// From the screen with the start button, for example "11区——20区" and then "13区 苦肉之计".
	void chooseServer(const std::string& area, const std::string& name);
	// Presses the start button and waits for the city.
	void enterGame();
	// All of the above, with the server that the client suggests.
	void play(const std::string& account = "liubei");
	// From any state of the client: does what the screens ask for until the player stands in the city.
	void goOn(const std::string& account = "liubei");
	bool isInCity();

	// Opens a screen above the running scene.
	template <class... Arguments>
	void open(std::string_view screen, Arguments&&... arguments)
	{
		open(createScreen(screen, std::forward<Arguments>(arguments)...));
	}
	static void open(const engine::NodePtr& screen);

	// The text of the newest toast, and of the open question; "" if there is none.
	std::string toast();
	std::string question();
	// Answers the question with OK and waits until it has gone.
	void agree();
};
