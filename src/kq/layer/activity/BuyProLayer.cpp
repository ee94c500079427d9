#include "kq/component/dialog/BoostDialog.h"
#include "kq/interact/InteractMelee.h"
#include "kq/layer/Screens.h"
#include "kq/rules/Boosts.h"
#include "vtk/dp/User.h"

namespace {

// Sells boosts for the fights of the melee. Each costs more than the one before.
class BuyProLayer : public BoostDialog {
public:
	// `onBought` is called after each purchase.
	BuyProLayer(int boosts, std::function<void()> onBought)
	    : BoostDialog("Text_Melee", Utils::getAddedCost, [this](int more) { buy(more); }), onBought(std::move(onBought))
	{
		show(boosts);
	}

private:
	void buy(int more);

	const std::function<void()> onBought;
};

void BuyProLayer::buy(int more)
{
	const auto count = [this, more](const Event& reply) {
		// If the connection was lost before the reply, only the player's money tells of the purchase.
		const engine::Value& boosts = reply["promoteTimes"];
		show(boosts.isNone() ? bought + more : static_cast<int>(boosts.integer()));
		if (onBought) {
			onBought();
		}
	};
	const int choice = more == 1 ? 0 : 1;
	ask(InteractMelee::getInstance().promoteAttack(choice), {.onSuccess = count, .changes = &User::money});
}

const ScreenEntry<BuyProLayer, int, std::function<void()>> entry("BuyProLayer", 3);

} // namespace
