/*
 * Runs the screen of the coin tree. A paid shake goes from shake() through the price check to the
 * server, and only the reply starts the animation and the coins. The labels don't wait for that
 * reply but for RECORD_CHANGED, upon which refresh() works them out again from the player's
 * record. The tree itself is one looping or single effect at a time, which showTree() swaps.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Purchases.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/hub/Offers.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Actions.h"
#include "engine/Text.h"

namespace {

// A tree from which the player shakes coin for a little yuanbao, a few times a day.
class CashCowLayer : public Layer {
public:
	CashCowLayer();

private:
	void refresh();
	void shake();
	void openVipLevel();

	void shackOne();
	void shackTen();
	void showTree(std::string_view action, bool loops);
	void showGold();

	// How often the player may shake the tree today, and what the next time costs.
	static Utils::DailyTimes times() { return Utils::calAddRigtLevelAndnum(EmVipRight::buy_money_num); }
	static Utils::Purchase purchase() { return Utils::calYBandAddedTimesCount(EmVipRight::buy_money_num); }
};

constexpr const char* waving = "animation";
constexpr const char* shaking = "animation2";
// Unlike the two above, this is no action of the effect but the name of the event that the
// constructor listens to.
constexpr const char* shaken = "shack_end";

CashCowLayer::CashCowLayer()
{
	addLayout("MainScene_CashCow");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::cashcow),
	                                .guideKey = "MainScene_CashCow+T_Btn_Back"});
	// It would lead here.
	control("T_AddMoney").setVisible(false);
	showDuring("Text_Double", EMActivity::SHAKE_MOMNEY_DOUBLE_COIN);
	onRelease("Btn_Shake_1", [this] { shackTen(); });
	onRelease("Btn_Shake_2", [this] { shake(); });
	onRelease("Btn_VIP", [this] { openVipLevel(); });
	showTree(waving, true);

	// A single shake does not loop, so its end has to bring the waving tree back.
	listen(shaken, [this] { showTree(waving, true); });
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	// The listener only hears of later changes, so the first values are filled in here.
	refresh();
}

void CashCowLayer::refresh()
{
	const auto [current, next] = times();
	const Utils::Purchase once = purchase();
	// With 5 times a day and 3 bought, 2 are left. If more were bought than the limit now allows,
	// the result is 0 and not negative.
	const double left = std::max(0.0, current.times - once.bought);
	const bool canShake = left > 0;
	control("T_Text_Number").setText(engine::numberText(left) + "/" + engine::numberText(current.times));
	control("T_Text_Number").setTextColor(canShake ? Colors::ColorWhite : Colors::ColorRed);
	control("Text_Shake").setVisible(canShake);
	control("Text_BuyVIP").setVisible(!canShake);

	const User& user = InteractUser::getInstance().record();
	// The yield depends on the lord's level and on how many shakes were bought before this one, so
	// it has to be worked out again after each.
	const double coin = PubDesignGlobal::shake_money_tree_get_coin(user.level, once.bought);
	control("T_Panel_Consumption").setVisible(canShake);
	control("T_Text_Rmb").setText(engine::numberText(once.price));
	control("T_Text_Rmb").setTextColor(once.price > user.money ? Colors::ColorRed : Colors::ColorWhite);
	control("T_Text_Money").setText(engine::numberText(coin));

	control("T_Panel_Prompt").setVisible(!canShake);
	// There is no next level at the top. The label then says that the maximum is reached, and the
	// button to the VIP level goes away.
	control("Label_15")
	    .setText(next ? LocaleGlobal::nxt_vip_can_cash_times(next->vip, next->times) : LocaleGlobal::max_cash_times);
	control("Btn_VIP").setVisible(next.has_value());
	control("Text_3").setText(next ? LocaleGlobal::tips_nxt_cash_cow_times(next->vip, next->times) : "");
}

void CashCowLayer::shake()
{
	// Limit and price are read again at the tap, not taken over from the latest refresh().
	const Utils::Purchase once = purchase();
	// The limit comes before the price: once it is reached, the player gets the offer to recharge
	// and no cost is checked.
	if (once.bought >= times().current.times) {
		return Offers::getInstance().offerRecharge();
	}
	if (Costs().money(once.price).cover()) {
		ask(InteractActivity::getInstance().shakeMoneyTree(), [this](const Event& reply) {
			shackOne();
			SoundManager::getInstance().playEffect("shake_tree1");
			showCommonTip(LocaleGlobal::shackGetCoin(reply["coin"]));
		});
	}
}

void CashCowLayer::openVipLevel()
{
	// Without a higher level that brings more shakes, a tap does nothing.
	if (const auto next = times().next) {
		Offers::getInstance().offerRecharge(next->vip);
	}
}

void CashCowLayer::shackOne()
{
	showTree(shaking, false);
	showGold();
}

// Whoever touches the tree itself may play with it. That costs nothing and brings nothing.
void CashCowLayer::shackTen()
{
	// A looping effect gets no event name in showTree(), so nothing would end this one; the timer
	// below puts the waving tree back.
	showTree(shaking, true);
	once(5, [this] { showTree(waving, true); });
	constexpr int seconds = 8;
	// Returning false keeps the poll going, so that the gold appears again every second until the
	// time is up.
	poll(1, seconds, [this] {
		showGold();
		return false;
	});
}

void CashCowLayer::showTree(std::string_view action, bool loops)
{
	engine::Widget& panel = control("Panel_CashCow");
	// The former effect has to go first, or two trees would stand in the panel.
	panel.removeAllChildren();
	Utils::addEffect(panel, "ui_yaoqianshu", action, loops, true, loops ? "" : shaken);
}

void CashCowLayer::showGold()
{
	// Each call adds an effect of its own, which removes itself after 2 seconds. With one call a
	// second, as in shackTen(), they overlap.
	UIEffect& gold = Utils::addEffect(control("Panel_Gold"), "ui_jinbi", "animation", false);
	gold.run(engine::sequence(engine::wait(2), engine::removeSelf()));
}

} // namespace

static const ScreenEntry<CashCowLayer> entry("CashCowLayer");
