#pragma once

#include "kq/util/Screens.h"
#include "practice/Server.h"
#include "tests/Screen.h"

#include <filesystem>
#include <string>

// The whole client from its first picture on, with a practice server in the same process.
class Play : public Screen {
public:
	// What is kept in the folder outlives the run.
	explicit Play(int edition = 2, std::filesystem::path folder = {});

	// Starts the client as a player does.
	void start();
	// Past the splash, the loading and the news, to the first login screen.
	void reachLogin();
	// On the form for accounts. The practice server knows everybody who is not known yet.
	void signIn(const std::string& account, const std::string& password = "secret");
	// With the start button on the screen: "11区——20区", then "13区 苦肉之计".
	void chooseServer(const std::string& area, const std::string& name);
	// Presses the start button and waits for the city.
	void enterGame();
	// All of it.
	void play(const std::string& account = "liubei");
	// From wherever the client is: does what the screens ask for, until the player stands in the city.
	void goOn(const std::string& account = "liubei");
	bool isInCity();

	// Opens a screen over what is there.
	template <class... Arguments>
	void open(std::string_view screen, Arguments&&... arguments)
	{
		show(createScreen(screen, std::forward<Arguments>(arguments)...));
	}
	// A long time, in which nobody looks at the pictures.
	void pass(double seconds);

	// The latest line that rises over the screen, and the text of the question that is open; "" when there is none.
	std::string toast();
	std::string question();
	// OK. The question has gone afterwards.
	void agree();

	int edition;
	practice::Server server;

private:
	static void show(const engine::NodePtr& screen);
};
