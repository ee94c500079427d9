#pragma once

#include "kq/layer/login/PlatformLogin.h"

// Where the player signs in, or changes to another account: a form for accounts of the game's own, or the doors to
// other companies' in the editions that take these.
class SwitchAccountLayer : public PlatformLogin {
public:
	SwitchAccountLayer();

private:
	void addSwitchAccountLayer();
	static void login(const std::string& account, const std::string& password);
	void initMSDK();
	void loginOn(int platform);
	void initIOS_TW();
	void signOut();
};
