#pragma once

#include "practice/Server.h"
#include "tests/Screen.h"

#include <string>

// The whole client from its first picture on, with a practice server in the same process.
class Play : public Screen {
protected:
	explicit Play(int edition = 2);

	// Starts the client as a player does.
	void start();
	// Past the splash, the loading and the news, to the first login screen.
	void reachLogin();
	// On the form for accounts. The practice server knows everybody who is not known yet.
	void signIn(const std::string& account, const std::string& password = "secret");
	// Presses the start button and waits for the city.
	void enterGame();
	// All of it.
	void play(const std::string& account = "liubei");

	// The latest line that rises over the screen, and the text of the question that is open; "" when there is none.
	std::string toast();
	std::string question();

	int edition;
	practice::Server server;
};
