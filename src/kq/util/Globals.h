#pragma once

#include <string>

// Switches and values that the whole client shares.
struct Globals {
	// Set by the edition at the start.
	bool SKIP_RELATIONCS = false; // Hero relations and stars have no effect.
	bool USE_GOOGLE_CONV = false;
	bool USE_FACEBOOK_ADS = false;
	bool USE_OBB = false;    // The content comes in an expansion file.
	bool RMT_VER = false;    // A remote file tells which versions may play.
	bool HOT_UPDATE = false; // The content is updated before the game starts.

	// Start options that replace the configured login server and its account service, if not empty.
	std::string LOGIN_HOST;
	int LOGIN_PORT = 0;
	std::string LOGIN_CHECK;

	// Set by the remote version file.
	bool IS_IN_REVIEW = false;
	bool HIDE_LOG = false;
	std::string NOTICE_URL;

	bool SKIP_NEWBIE = false;    // New lords get their names without the first fight.
	bool NO_MEMORY_FREE = false; // Keep unused pictures and animations in memory.
};

Globals& globals();
