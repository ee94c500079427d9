/*
 * Shows one offer dialog that either sells another use of a daily right or leads to the VIP
 * levels. The constructor gets the price and the allowed times from Utils and settles once what
 * the commit button will do. A tap hands that choice to Close: pay compares the player's funds
 * with the price and calls `buy` or opens a window for getting more, while showVipLevel opens the
 * VIP view.
 */
#include "kq/component/dialog/NewTipsWnd.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Purchases.h"
#include "kq/layer/PopUp.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

class Offer : public PopUp {
public:
	Offer(int em_vipRight, std::function<void()> buy, int kind);

private:
	void pay() const;
	void showVipLevel() const;

	const std::function<void()> buy;
	const Utils::Purchase purchase;
	const Utils::DailyTimes times;
};

} // namespace

Offer::Offer(int em_vipRight, std::function<void()> buy, int kind)
    : PopUp("TipsUi_Privilege", "Panel_TextBox", "T_Btn_Cancel"), buy(std::move(buy)),
      purchase(Utils::calYBandAddedTimesCount(em_vipRight, kind)), times(Utils::calAddRigtLevelAndnum(em_vipRight))
{
	name = "NewTipsWnd";
	// Whoever draws ten heroes at once needs ten times.
	const double needed = em_vipRight == EmVipRight::coin_recruit_num ? purchase.amount : 1;
	// With 20 times allowed, 15 bought and an amount of 10, 5 >= 10 fails and the button leads to
	// the VIP levels, though single uses are left.
	const bool isPossible = times.current.times - purchase.bought >= needed;
	const auto texts = Utils::countToTimesStr(em_vipRight, purchase, times, isPossible);
	control("T_Text_1").setText(texts.question);
	control("T_Text_2").setText(texts.today);
	control("T_Text_3").setText(texts.nextLevel);
	// Sweep tickets are a gift and can't be bought.
	const bool isForSale = isPossible && em_vipRight != EmVipRight::receive_tickets_num;
	control("T_Btn_Commit").setText(isForSale ? LocaleGlobal::BUY : LocaleGlobal::getFunctionName(EMFunction::vip));
	onRelease("T_Btn_Commit", [this, isForSale] { Close([this, isForSale] { isForSale ? pay() : showVipLevel(); }); });
}

void Offer::pay() const
{
	const User& user = InteractUser::getInstance().record();
	const bool isInCoin = purchase.currency == EMProperties::COIN;
	// Having exactly the price is enough. Nothing is deducted here, so `buy` has to do the
	// spending.
	if ((isInCoin ? user.coin : user.money) >= purchase.price) {
		return buy();
	}
	openWindow(isInCoin ? "CashCowLayer" : "RechargeLayer");
}

void Offer::showVipLevel() const
{
	// At the highest level there is no next one, so the current level is shown.
	openWindow("RechargeLayer", "EM_VIEW_VIP", times.next ? times.next->vip : times.current.vip);
}

void NewTipsWnd::show(int em_vipRight, std::function<void()> buy, int kind)
{
	windows::openOnly(engine::make<Offer>(em_vipRight, std::move(buy), kind), windows::Question);
}
