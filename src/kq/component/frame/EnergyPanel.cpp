/*
 * Shows energy as a number, a bar and a countdown, and sells more of it. The amount is redrawn
 * when the user's energy changes, while the remaining seconds arrive with the server's push and
 * are then counted down locally by ticker(). When they run out, ticker() asks the server again,
 * whose push restarts the countdown. The button leads to OpenRestoreTouch(), which other screens
 * can call as well.
 */
#include "kq/component/frame/EnergyPanel.h"

#include "kq/component/dialog/NewTipsWnd.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Purchases.h"
#include "kq/layer/AskFor.h"
#include "kq/util/Time.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

#include <algorithm>

namespace {

constexpr int full = PubDesignGlobal::USER_MAX_ENERGY;

// After a purchase, this can be more than the full amount.
int energy()
{
	return InteractUser::getInstance().record().energy;
}

} // namespace

EnergyPanel::EnergyPanel()
{
	setContentSize(addLayout("ExploreUI_Energy").contentSize());
	control("Panel_Info_2").setVisible(false);
	onRelease("Button_add", [this] { OpenRestoreTouch(*this); });

	InteractUser& player = InteractUser::getInstance();
	follow({&User::energy}, [this] { updateexploreUIEnergy(); });
	listen(player, InteractUser::USER_PUSHUPDATEENERGY, [this] { onUpdateEnergy(); });
	every(1, [this] { ticker(); });
	// Sent last, when the listener for the push is in place.
	player.updateEnergy().send();
}

void EnergyPanel::updateexploreUIEnergy()
{
	control("Panel_Info_1/T_Cost_Energy").setText(std::to_string(energy()) + "/" + std::to_string(full));
	// The label may show 120/100 after a purchase, but the bar stops at 100 percent. The factor
	// 100.0 also keeps the division from dropping the fraction.
	control("T_Progress_Energy").setPercent(std::min(100.0, 100.0 * energy() / full));
	control("Text_Full").setVisible(energy() >= full);
}

void EnergyPanel::onUpdateEnergy()
{
	coolingTime = InteractUser::getInstance().record().energyUpdateTime;
	// At full energy nothing is due, so the countdown stays off even if the server names a time.
	startCountDown = coolingTime > 0 && energy() < full;
}

void EnergyPanel::ticker()
{
	const bool isCounting = startCountDown && coolingTime > 0;
	control("Panel_Info_2").setVisible(isCounting);
	if (isCounting) {
		--coolingTime;
		control("Panel_Info_2/T_Cost_Energy").setText(Utils::formatTime(coolingTime).all());
	} else if (startCountDown && energy() < full) {
		// Cleared before asking, so that the request goes out once and not every second until the
		// push sets the flag again. With 2 seconds left, the ticks show 1, then 0, and the third
		// hides the panel and asks.
		startCountDown = false;
		InteractUser::getInstance().updateEnergy().send();
	}
}

void OpenRestoreTouch(engine::Node& screen)
{
	// The dialog can outlast the screen, whose reference the purchase needs.
	const auto buy = engine::whileAlive(screen.life(), [&screen] {
		askFor(screen, InteractInfo::getInstance().buyEnergy(),
		       {.onSuccess = [](const Event&) { showCommonTip(LocaleGlobal::BUYSUCCESS); },
		        .refusal = Refusal::Silence,
		        .changes = &User::energyAddedTimes});
	});
	const Utils::Purchase purchase = Utils::calYBandAddedTimesCount(EmVipRight::buy_energy_num);
	// Once the purchases allowed at the present VIP level are used up, NewTipsWnd takes over with
	// the same purchase function.
	if (purchase.bought >= Utils::calAddRigtLevelAndnum(EmVipRight::buy_energy_num).current.times) {
		return NewTipsWnd::show(EmVipRight::buy_energy_num, buy);
	}
	// The price is checked before the question, so TipsBuyWnd opens only for a price that is
	// covered.
	if (Costs().money(purchase.price).cover()) {
		TipsBuyWnd::show({.text = LocaleGlobal::tip_buy_engry(purchase.price, purchase.amount),
		                  .amount = engine::numberText(purchase.price),
		                  .onOk = buy});
	}
}
