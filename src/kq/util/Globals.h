#pragma once

#include <string>

// Switches and values that the whole client shares. Those of the edition are set once, before the first scene.
struct Globals {
	// Of the edition.
	bool SKIP_RELATIONCS = false; // hero relations and stars count for nothing
	bool USE_GOOGLE_CONV = false;
	bool USE_FACEBOOK_ADS = false;
	bool USE_OBB = false;    // content comes in an expansion file
	bool RMT_VER = false;    // a remote file tells which version may play
	bool HOT_UPDATE = false; // content is brought up to date before the game starts

	// In place of the login server that the configuration names; "" keeps that.
	std::string LOGIN_HOST;
	int LOGIN_PORT = 0;
	// And the account service that goes with it.
	std::string LOGIN_CHECK;

	// Of the remote version file.
	bool IS_IN_REVIEW = false;
	bool HIDE_LOG = false;
	std::string NOTICE_URL;

	bool NO_MEMORY_FREE = false; // closing screens keep the caches
};

Globals& globals();
