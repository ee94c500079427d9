#include "kq/component/dialog/BoostDialog.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/layer/Screens.h"
#include "kq/rules/Boosts.h"
#include "vtk/em/EMError.h"

namespace {

double priceOf(int, int more)
{
	return Utils::siegeBoostPrice(more);
}

// Each tap buys, also before the reply to the last one.
void buy(int more)
{
	const int choice = more == 1 ? 1 : 2;
	InteractGuildBattle::getInstance().buyGuildPromote(choice).send();
}

// Sells stronger attacks for the siege of the capital.
class GuildBuyProLayer : public BoostDialog {
public:
	explicit GuildBuyProLayer(int addedTimes) : BoostDialog("Text_Siege", priceOf, buy)
	{
		listen(InteractGuildBattle::getInstance(), InteractGuildBattle::GUILDBATTLE_BUYGUILDPROMOTERESPONSE,
		       [this](const Event& reply) {
			       if (reply["error"] == EMError::SUCCESS) {
				       show(static_cast<int>(reply["promoteTimes"].integer()));
			       }
		       });
		show(addedTimes);
	}
};

const ScreenEntry<GuildBuyProLayer, int> entry("GuildBuyProLayer", 3);

} // namespace
