#pragma once

#include "kq/layer/login/PlatformLogin.h"

// Signs the player in without a form of the game's own, in the way of the edition. It lies unseen on the login scene,
// from the moment when the login server answers, and ends with it.
class AutomaticLogin : public PlatformLogin {
public:
	AutomaticLogin();

	// Some players are signed in, or asked, at once. False when these see no news first.
	bool beforeNews();
	void afterNews();
	// The player wants another account. False in editions that have a screen for it.
	bool changeAccount();

private:
	void signIn(double delay, void (AutomaticLogin::*way)());
	void withOwnAccount();
	void withPublisher();
	void withKeptAccount();
	void withFirstAggregator();
	void withSecondAggregator();

	// On a screen of the host application, which reports how it ended.
	void openPublisher(int command);
	void GavrelsdkNotify(const std::string& report);
	void sdkInteract(const std::string& pid, const std::string& uid, const std::string& code);
};
