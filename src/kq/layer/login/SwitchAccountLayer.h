#pragma once

#include "kq/layer/login/PlatformLogin.h"

// Where the player signs in, or changes to another account: a form for accounts of the game's own, or the doors to
// other companies' in the editions that take these.
class SwitchAccountLayer : public PlatformLogin {
public:
	SwitchAccountLayer();

private:
	void addSwitchAccountLayer();
	void initMSDK();
	void loginOn(int platform);
	void initIOS_TW();
	void signOut();
};
