#pragma once

#include "kq/layer/PopUp.h"

#include <functional>

// The base of dialogs that sell boosts of the attack for the fights of an event, one or five at once.
class BoostDialog : public PopUp {
protected:
	// In yuanbao, for a player who has bought some already.
	using Price = double (*)(int bought, int more);

	// `about` is the text of the layout that tells how long a boost lasts. `buy` is called if the player can pay.
	BoostDialog(const char* about, Price price, std::function<void(int more)> buy);

	// Shows what the player has, and the prices that follow from it.
	void show(int boosts);

	int bought = 0;

private:
	const Price price;
};
