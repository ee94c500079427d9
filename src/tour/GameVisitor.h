#pragma once

#include "kq/layer/Screens.h"

#include "engine/Visitor.h"

#include <string>
#include <string_view>
#include <utility>

// Plays the client like a person, from the splash screen into the city. Shared by the tests and the tour.
class GameVisitor : public virtual engine::Visitor {
public:
	// Starts the client.
	virtual void start() = 0;
	// Starts the client and waits for the first login screen.
	void reachLogin();
	// Fills in the account form. The practice server creates unknown accounts.
	void signIn(const std::string& account, const std::string& password = "secret");
	// Chooses a server on the screen with the start button, for example "11区——20区" and "13区 苦肉之计".
	void chooseServer(const std::string& area, const std::string& name);
	// Presses the start button and waits for the city. A new account first creates its lord.
	void enterGame();
	// Closes the offers and the page of the daily sign-in, which greet the player in the city.
	void closeGreetings();
	void createLord();
	// Waits until the new lord can be named.
	void winFirstFight();
	// Waits until the scene has loaded.
	void waitForScene(const std::string& scene);
	// Does all of the above, with the server that the client suggests.
	void play(const std::string& account = "lv1");
	// From any state of the client, answers its dialogs and forms until the player is in the city.
	void goOn(const std::string& account = "lv1");
	bool isInCity();
	// Does what the guide asks for, if it asks for something: reads a line, or taps where its hand points.
	void followGuideOnce();
	// Follows the guide until it has ended.
	void followGuide();

	// Opens a screen above the running scene.
	template <class... Arguments>
	void open(std::string_view screen, Arguments&&... arguments)
	{
		open(createScreen(screen, std::forward<Arguments>(arguments)...));
	}
	static void open(const engine::NodePtr& screen);

	// The text of the newest toast and of the open dialog, or "".
	std::string toast();
	std::string question();
	// Answers the open dialog with OK and waits until it has closed.
	void agree();
};
