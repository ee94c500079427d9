#pragma once

#include <string>

// The start options of the client.
struct StartOptions {
	int edition = 2;
	// Replaces the login server of the configuration.
	std::string loginHost;
	int loginPort = 0;
	// The address of the service that finds the game accounts of app stores' players.
	std::string loginCheck;
};

// Prepares the client for its edition and shows the splash screen.
void startGame(const StartOptions& options);
