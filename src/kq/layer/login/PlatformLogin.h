#pragma once

#include "kq/layer/Layer.h"

#include <string>
#include <string_view>

// Signs players in with accounts of other companies. The automatic sign-in and the account screen share it.
class PlatformLogin : public Layer {
public:
	// Signs in with the game account that belongs to a store's player. The store's answer is a JSON text that names it.
	static void takeStoreAccount(int channel, const std::string& answer);
	// Signs in with the account that the current Facebook user has already.
	static void loginBoundAccount();

protected:
	// Sends a request to the login server and shows the spinner until the login scene gets the reply.
	static void await(const Request& request);
	// Ends a sign-in that has failed and tells the player why.
	static void giveUp(std::string_view why);

	// Whether the device remembers an account that the login server created for a guest.
	static bool hasGuest();

	// How many seconds a player has to sign in on a screen of another company.
	static constexpr int loginTimeout = 30;
	// Shows the spinner while such a screen is open, and gives up after the timeout.
	void waitForPlatform();

	// Tells the login server who has signed in to QQ or WeChat on the device. Returns false if nobody has so far.
	static bool takeAccount(int platform);
	// Signs in on Facebook. If the player was a guest, the account is bound to the Facebook user.
	void loginFacebook(const std::string& permissions);

private:
	void cbFacebookLogin(int result);
};
