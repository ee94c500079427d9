#pragma once

#include "kq/layer/login/PlatformLogin.h"

#include <functional>

// Signs the player in without a form of the game, in the way of the edition. It is an invisible part of the login
// scene from the moment the login server is connected.
class AutomaticLogin : public PlatformLogin {
public:
	explicit AutomaticLogin(std::function<void()> chooseAccount);

	// Signs some players in before the news window opens. Returns whether it opens.
	bool beforeNews();
	void afterNews();
	// Repeats a sign-in that has failed. Returns false if the player has to choose an account first.
	bool signInAgain();
	// Lets the player choose another account. Returns false in editions that have a screen for it.
	bool changeAccount();

private:
	void signIn(double delay, void (AutomaticLogin::*way)());
	bool withGuestAccount();
	void withOwnAccount();
	void withPublisher();
	void withKeptAccount();
	void withFirstAggregator();
	void withSecondAggregator();

	// Opens a sign-in screen of the host application, which reports how it ended.
	void openPublisher(int command);
	void GavrelsdkNotify(const std::string& report);
	void sdkInteract(const std::string& pid, const std::string& uid, const std::string& code);

	// Shows the account screen.
	const std::function<void()> chooseAccount;
};
