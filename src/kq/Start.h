#pragma once

#include <string>

// How the client was asked to start.
struct StartOptions {
	int edition = 2;
	// The login server, in place of the one that the configuration names.
	std::string loginHost;
	int loginPort = 0;
	// The service that knows the accounts of other companies' players.
	std::string loginCheck;
};

// From the edition's switches to the first picture.
void startGame(const StartOptions& options);
