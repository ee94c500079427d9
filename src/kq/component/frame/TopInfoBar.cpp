/*
 * Shows the player's money and one further value, and leads to the places that sell more. Each
 * change of the user's record redraws all labels through refresh(). Life has a loop of its own:
 * updateLife() asks the server, the push reaches waitForLife(), and that sets a timer for the next
 * question. The plus button for life checks the price in buyLife() before offerLife() opens the
 * dialog.
 */
#include "kq/component/frame/TopInfoBar.h"

#include "kq/component/dialog/NewTipsWnd.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/AskFor.h"
#include "kq/util/Text.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMTopBarInfo.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace {

struct Counter {
	int emTopBarInfo;
	const char* panel;
	const char* label;
	std::string (*text)(const User& user);
};

// One row for each value that can stand beside the money. The constructor shows the panel whose
// number fits and refresh() fills every label, so a new value needs only a row here and its panel
// in the layout.
constexpr Counter counters[] = {
    {EMTopBarInfo::LIFE, "T_Panel_ActionPoints", "T_ValueActionPoints",
     [](const User& user) {
	     return Utils::convertBigNum(user.life) + "/" + std::to_string(PubDesignGlobal::USER_MAX_LIFE);
     }},
    {EMTopBarInfo::FRAGMENT, "T_Panel_CimiliaFragment", "T_Value_CimiliaFragment",
     [](const User& user) { return Utils::convertBigNum(user.cimeliaFragment); }},
    {EMTopBarInfo::GUILD_POINT, "T_Panel_Contribution_Value", "T_Value_Contribution",
     [](const User&) {
	     // Contribution belongs to the membership and not to the user; a player without a guild
	     // sees 0.
	     const auto& membership = InteractGuild::getInstance().userGuild;
	     return Utils::convertBigNum(membership ? membership->contribution.number() : 0);
     }},
    {EMTopBarInfo::PVP_POINT, "T_Panel_Honor", "T_Value_Honor",
     [](const User& user) { return std::to_string(user.pvpPoint); }},
};

} // namespace

TopInfoBar::TopInfoBar(int emTopBarInfo)
{
	setContentSize(addLayout("MainScene_TopBarInfo").contentSize());
	for (const Counter& counter : counters) {
		// A number that fits no row hides all these panels and leaves only the money.
		control(counter.panel).setVisible(counter.emTopBarInfo == emTopBarInfo);
	}
	onRelease("T_AddActionPoints", [this] { buyLife(); });
	onRelease("T_AddRMB", [] { openScreen("RechargeLayer"); });
	onRelease("T_AddMoney", [] { openWindow("CashCowLayer"); });

	InteractUser& player = InteractUser::getInstance();
	listen(player, InteractUser::RECORD_CHANGED, [this] { refresh(); });
	listen(player, InteractUser::USER_PUSHUPDATELIFE, [this] { waitForLife(); });
	refresh();
	// Asks once at the start, after the listeners are in place, because this sets the life timer
	// going.
	player.updateLife().send();
}

void TopInfoBar::refresh()
{
	// Without a user, the labels keep their present text.
	if (const auto& user = InteractUser::getInstance().user) {
		for (const Counter& counter : counters) {
			control(counter.label).setText(counter.text(*user));
		}
		control("T_Value_RMB").setText(Utils::convertBigNum(user->money));
		control("T_Value_GameMoney").setText(Utils::convertBigNum(user->coin));
	}
}

// The server restores life over time, but tells only who asks.
void TopInfoBar::waitForLife()
{
	InteractUser& player = InteractUser::getInstance();
	const int seconds = player.user->lifeUpdateTime;
	// Each push replaces the timer, or several pushes would leave several timers that all ask. At
	// full life no new one is set.
	engine::scheduler().cancel(lifeTimer);
	if (seconds > 0 && player.user->life < PubDesignGlobal::USER_MAX_LIFE) {
		lifeTimer = once(seconds, [&player] { player.updateLife().send(); });
	}
}

void TopInfoBar::buyLife()
{
	const int bought = InteractUser::getInstance().record().lifeAddedTimes;
	// The price depends on how often the player has bought life already, so it is worked out anew
	// at every tap.
	if (Costs().money(PubDesignGlobal::money_more_life_by_times(bought)).cover()) {
		offerLife(*this);
	}
}

void offerLife(engine::Node& screen)
{
	// Runs when the player agrees, by which time the screen may be gone; then nothing is bought.
	const auto buy = engine::whileAlive(screen.life(), [&screen] {
		askFor(screen, InteractInfo::getInstance().buyLife(),
		       {.onSuccess = [](const Event&) { showCommonTip(LocaleGlobal::BUYSUCCESS); },
		        .changes = &User::lifeAddedTimes});
	});
	NewTipsWnd::show(EmVipRight::buy_life_num, buy);
}
