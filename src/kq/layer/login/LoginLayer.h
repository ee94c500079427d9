#pragma once

#include "kq/layer/Layer.h"

// The last screen before the game: the server that the player will enter, and the button that enters it.
class LoginLayer : public Layer {
public:
	LoginLayer();

private:
	void dtor() override;
	// The server that the start button leads to.
	void UpdateLoginSerVice();
	void chooseServer();
	void start();
	void enter(engine::Value server);
	void showUserInfo();

	engine::Widget& layout;
};
