#pragma once

#include "kq/layer/PopUp.h"

#include <functional>

// The base of dialogs that sell boosts of the attack for the fights of an event, one or five at once.
class BoostDialog : public PopUp {
protected:
	// In yuanbao, for a player who has bought some already.
	using Price = double (*)(int bought, int more);
	// Buys one or five boosts. The reply has the new number of boosts in `promoteTimes`.
	using Purchase = Request (*)(int more);

	// `about` is the text of the layout that tells how long a boost lasts. `onBought` is called after each purchase.
	BoostDialog(const char* about, int boosts, Price price, Purchase purchase, std::function<void()> onBought);

private:
	// Shows what the player has, and the prices that follow from it.
	void show(int boosts);
	void buy(int more);

	int bought = 0;
	const Price price;
	const Purchase purchase;
	const std::function<void()> onBought;
};
