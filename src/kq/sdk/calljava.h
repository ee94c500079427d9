#pragma once

#include <string>

// Commands for the host application on Android; no other platform hears them.
class calljava {
public:
	// How a sign-in ends is told to GavrelsdkNotify of the login.
	static constexpr int GOOGLE_LOGIN = 98;
	static constexpr int PLATFORM_LOGIN = 101;
	static constexpr int FIRST_LOGIN = 102;
	static constexpr int ADVERTISING = 110;
	static void AddTest(int code);

	// Nobody is logged out: the text goes into the host's own log.
	static void Logout(const std::string& text);
};
