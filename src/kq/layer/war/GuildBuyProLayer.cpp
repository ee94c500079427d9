#include "kq/component/dialog/BoostDialog.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/layer/Screens.h"
#include "kq/rules/Boosts.h"

namespace {

double priceOf(int, int more)
{
	return Utils::siegeBoostPrice(more);
}

Request purchaseOf(int more)
{
	return InteractGuildBattle::getInstance().buyGuildPromote(more == 1 ? 1 : 2);
}

// The square follows this reply, too.
void loadBoosts()
{
	InteractGuildBattle::getInstance().searchGuildPromote().send();
}

// Sells stronger attacks for the siege of the capital.
class GuildBuyProLayer : public BoostDialog {
public:
	explicit GuildBuyProLayer(int boosts) : BoostDialog("Text_Siege", boosts, priceOf, purchaseOf, loadBoosts) {}
};

const ScreenEntry<GuildBuyProLayer, int> entry("GuildBuyProLayer", 3);

} // namespace
