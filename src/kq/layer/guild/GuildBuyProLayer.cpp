/*
 * Offers two packages of attack steps and shows the total bonus bought so far. A tap only sends
 * the purchase; the total changes when the battle's promote response reports success. The
 * constructor argument supplies the total until then.
 */
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/layer/PopUp.h"
#include "kq/util/Screens.h"
#include "vtk/em/EMError.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace {

// Sells stronger attacks for the fights of a siege.
class GuildBuyProLayer : public PopUp {
public:
	// How many steps the player has bought already.
	explicit GuildBuyProLayer(int addedTimes);

private:
	// Writes the bonus of this many steps as a percentage, at a fixed rate per step. The same
	// formula serves the packages and the total, so the package of 5 steps shows five times the
	// rate.
	void showBonus(const char* text, int steps);
};

struct Offer {
	// Sent as it is, so it must stay in step with what the server understands, whatever the order
	// of the table.
	int choice; // for the server
	const char* bonus;
	const char* button;
	int steps;
	int price;
};

constexpr Offer offers[] = {
    {1, "T_Text_Number_1", "T_Btn_RMB_1", 1, PubDesignGlobal::ATTACK_CHANGAN_INCEMTIVE_ONCE},
    {2, "T_Text_Number_2", "T_Btn_RMB_2", 5, PubDesignGlobal::ATTACK_CHANGAN_INCEMTIVE_FIVE},
};

constexpr const char* total = "T_Text_Number_3";

GuildBuyProLayer::GuildBuyProLayer(int addedTimes) : PopUp("ArenaUI_Increase", "Panel_Increase", "T_Bnt_Cancel")
{
	InteractGuildBattle& battle = InteractGuildBattle::getInstance();
	listen(battle, InteractGuildBattle::GUILDBATTLE_BUYGUILDPROMOTERESPONSE, [this](const Event& reply) {
		if (reply["error"] == EMError::SUCCESS) {
			// promoteTimes replaces the shown total and is not added to it. After any other result
			// the old total stays.
			showBonus(total, static_cast<int>(reply["promoteTimes"].integer()));
		}
	});
	showBonus(total, addedTimes);
	for (const Offer& offer : offers) {
		showBonus(offer.bonus, offer.steps);
		engine::Widget& button = control(offer.button);
		engine::control(button, "T_Text_RMB").setText(std::to_string(offer.price));
		// Each tap buys, also before the reply to the last one.
		onRelease(button, ClickSound::Close, [&offer, &battle] {
			if (Costs().money(offer.price).cover()) {
				battle.buyGuildPromote(offer.choice).send();
			}
		});
	}
}

void GuildBuyProLayer::showBonus(const char* text, int steps)
{
	control(text).setText(std::to_string(PubDesignGlobal::CHAOS_BUY_PRO_RATE * steps) + "%");
}

} // namespace

static const ScreenEntry<GuildBuyProLayer, int> entry("GuildBuyProLayer", 3);
