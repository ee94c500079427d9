#pragma once

#include "kq/layer/Layer.h"

class SceneLogin;

// Signs the player in without a form, in the way of the edition. It lies unseen on the login scene and ends with it.
class AutomaticLogin : public Layer {
public:
	explicit AutomaticLogin(SceneLogin& scene);

	// Most editions show the news first and begin when the player has closed it.
	bool waitsForNotice() const { return true; }
	void begin();

private:
	void withOwnAccount();

	SceneLogin& scene;
	// As it was when the login server answered.
	std::string account;
	std::string password;
};
