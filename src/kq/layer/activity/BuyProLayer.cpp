#include "kq/component/dialog/BoostDialog.h"
#include "kq/interact/InteractMelee.h"
#include "kq/layer/Screens.h"
#include "kq/rules/Boosts.h"

namespace {

Request purchaseOf(int more)
{
	return InteractMelee::getInstance().promoteAttack(more == 1 ? 0 : 1);
}

// Sells boosts for the fights of the melee. Each costs more than the one before.
class BuyProLayer : public BoostDialog {
public:
	BuyProLayer(int boosts, std::function<void()> onBought)
	    : BoostDialog("Text_Melee", boosts, Utils::getAddedCost, purchaseOf, std::move(onBought))
	{
	}
};

const ScreenEntry<BuyProLayer, int, std::function<void()>> entry("BuyProLayer", 3);

} // namespace
