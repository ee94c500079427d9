#pragma once

#include <string>

// Commands for the host application on Android. On other platforms they do nothing.
class calljava {
public:
	// The host reports the end of each sign-in to GavrelsdkNotify of the login.
	static constexpr int GOOGLE_LOGIN = 98;
	static constexpr int PLATFORM_LOGIN = 101;
	static constexpr int FIRST_LOGIN = 102;
	static constexpr int ADVERTISING = 110;
	static void AddTest(int code);

	// Despite its name, this writes the text to the host's log.
	static void Logout(const std::string& text);
};
