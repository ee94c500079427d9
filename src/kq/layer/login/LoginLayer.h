#pragma once

#include "kq/layer/Layer.h"

// The last screen before the game: the server that the player will enter, and the button that enters it.
class LoginLayer : public Layer {
public:
	LoginLayer();

	// The list of servers has come, or the player has chosen another one.
	void UpdateLoginSerVice();
	// The server list covers it.
	void setLayerVisible(bool visible) { layout.setVisible(visible); }

private:
	void dtor() override;
	void showServer();
	void start();
	void enter(const engine::Value& server);
	void showUserInfo();
	void pollNickName();

	engine::Widget& layout;
};
