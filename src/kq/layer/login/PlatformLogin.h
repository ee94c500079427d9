#pragma once

#include "kq/layer/Layer.h"

#include <string>

// Signs players in with an account of somebody else's. The automatic sign-in and the account screen share it.
class PlatformLogin : public Layer {
public:
	// Behind an aggregator the players of each store have accounts of the game's own. The answer, in JSON, tells which.
	static void takeStoreAccount(int channel, const std::string& answer);

protected:
	// The server has made an account for a player without one, and the phone still knows it.
	static bool hasGuest();

	// Seconds that somebody else's screen gets.
	static constexpr int patience = 30;
	// Such a screen is open. Who leaves it without an answer gets this one back after a while.
	void waitForPlatform();

	// Tells the login server who has signed in to QQ or WeChat on the phone; false as long as nobody has.
	static bool takeAccount(int platform);
	// On Facebook; a guest's account becomes theirs.
	void loginFacebook(const std::string& permissions);

private:
	void cbFacebookLogin(int result);
};
