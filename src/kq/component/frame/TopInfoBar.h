#pragma once

#include "kq/layer/Layout.h"

// Shows how much coin and yuanbao the player has, and one more value that depends on the screen (EMTopBarInfo): life,
// treasure fragments, guild contribution or honour. The buttons lead to where the player can get more.
class TopInfoBar : public Layout {
public:
	static constexpr int onlyMoney = 0;

	explicit TopInfoBar(int emTopBarInfo);

private:
	void refresh();
	void waitForLife();
	void buyLife();

	engine::Handle lifeTimer;
};

// Offers life for yuanbao to a player who has too little for what he wants to do on this screen.
void offerLife(engine::Node& screen);
