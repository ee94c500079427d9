// The funds and the month card, which pay something every day.

#include "kq/component/claim/ClaimButton.h"
#include "kq/component/dialog/VipTip.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/DropDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractShop.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Products.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Time.h"
#include "vtk/em/EMMoneyFundType.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/FundDay.h"
#include "vtk/packed/MoneyFund.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"
#include "engine/Timeline.h"

#include <string>

namespace {

using products::monthCard;
using products::superFund;

// NOT_DUE if the player doesn't have the fund or card, or if it has ended.
int stateOf(std::int64_t end, int taken)
{
	// The time is tested first, so an ended fund is NOT_DUE even if its last share was taken. With
	// time left, a taken of 0 gives WAITING and any other value TAKEN.
	return Utils::getLeftTime(end) == 0 ? PlayerClaims::NOT_DUE : taken ? PlayerClaims::TAKEN : PlayerClaims::WAITING;
}

packed::Charge purchase(int sequence)
{
	return InteractUser::getInstance().getChargeItemRecordDMs()[sequence];
}

// For products bought with real money, whose deadline and taken mark both stand in the purchase
// record. The normal fund has no such record and calls the other overload directly.
int stateOf(int sequence)
{
	const packed::Charge charge = purchase(sequence);
	return stateOf(charge.deadline, charge.taken);
}

void tellGain(const Event& reply)
{
	floatRewards(reply["rewards"], {});
}

// The fund that players buy for yuanbao, and the one for real money.
class ActivityMoneyFundLayer : public Layer {
public:
	ActivityMoneyFundLayer();

private:
	// Brings both funds into one form, though their data come from different places, so that
	// show() and tap() needn't tell them apart to know the state.
	struct Fund {
		int em_moneyFundType;
		std::int64_t end;
		int state;
		double income;
	};

	// Reads the user record at each call and keeps nothing, so a tap acts on the present state and
	// not on what was last drawn.
	static Fund fund(int em_moneyFundType);
	void show(const Fund& fund);
	void tap(int em_moneyFundType);
	void buy();
};

ActivityMoneyFundLayer::ActivityMoneyFundLayer()
{
	addLayout("ActivityUi_FundReward");
	control("Text_Kind_1").setText("普通基金");
	control("Text_Kind_2").setText("超级基金");
	control("T_Value_RMB_1").setText(engine::numberText(PubDesignGlobal::MONEY_BUY_FUND_NORMAL));
	// The price of the super fund isn't known here. It stays blank until the product list arrives,
	// and also if the list doesn't contain that product.
	control("T_Value_RMB_2").setText("");
	control("Panel_Fund_2/Pic_RMB").setVisible(false);
	// The number of the kind is also the ending of the widget names, so NORMAL and SUPER must
	// agree with the 1 and 2 written out above.
	for (const int kind : {EMMoneyFundType::NORMAL, EMMoneyFundType::SUPER}) {
		onRelease("T_Btn_Buy_" + std::to_string(kind), [this, kind] { tap(kind); });
		follow({&User::moneyFund, &User::userChargeRecords}, [this, kind] { show(fund(kind)); });
		// A fund can end without any change to the user record. Following the fields alone would
		// leave an ended fund looking held, so the state is worked out again every second.
		every(1, [this, kind] { show(fund(kind)); });
	}
	const auto showPrice = [this](const Event& reply) {
		for (const engine::Value& product : reply["chargeProducts"].items()) {
			if (product["sequence"] == superFund) {
				control("T_Value_RMB_2").setText(LocaleGlobal::YUAN + engine::numberText(product["price"].number()));
			}
		}
	};
	ask(InteractShop::getInstance().loadChargeProducts(SdkManager::getInstance().getEMPlatformChannel()),
	    {.onSuccess = showPrice, .mustArrive = true});
}

ActivityMoneyFundLayer::Fund ActivityMoneyFundLayer::fund(int em_moneyFundType)
{
	// The super fund is a purchase with a deadline, while the normal one is packed text in the
	// user's moneyFund. This is why the constructor follows two fields.
	if (em_moneyFundType == EMMoneyFundType::SUPER) {
		return {em_moneyFundType, purchase(superFund).deadline, stateOf(superFund),
		        PubDesignGlobal::MONEY_FUND_SUPER_DAILY_GET};
	}
	const auto normal = packed::read<packed::MoneyFund>(InteractUser::getInstance().record().moneyFund.text());
	return {em_moneyFundType, normal.end, stateOf(normal.end, normal.taken),
	        PubDesignGlobal::MONEY_FUND_NORMAL_DAILY_GET};
}

void ActivityMoneyFundLayer::show(const Fund& fund)
{
	const std::string number = std::to_string(fund.em_moneyFundType);
	const bool isHeld = fund.state != PlayerClaims::NOT_DUE;
	// This has to come before the block below, which overrides the button for a fund that isn't
	// held. In the other order, the claim state would win and the fund might not look for sale.
	ClaimButton{"T_Btn_Buy_" + number, "T_Text_Reward_" + number, "T_Text_Rewarded_" + number}.show(*this, fund.state);
	if (!isHeld) {
		// The same button sells it.
		control("T_Btn_Buy_" + number).setBright(true);
		control("T_Btn_Buy_" + number).setEnabled(true);
		control("T_Text_Reward_" + number).setVisible(false);
	}
	// The offer and its rule show while the fund isn't held, the end date while it is, so the two
	// sets never show together.
	control("T_Panel_Text_Buy_" + number).setVisible(!isHeld);
	control("T_AmountRecharge_" + number).setText(engine::numberText(fund.income));
	control("T_Text_Rule_" + number).setVisible(!isHeld);
	control("T_Text_Rule_" + number).setText(LocaleGlobal::evenyDayGetFund(fund.income));
	control("Text_Time_" + number).setVisible(isHeld);
	control("T_Text_Time_" + number).setVisible(isHeld);
	control("T_Text_Time_" + number).setText(Utils::formatYearAndMonthAndDay(fund.end));
}

void ActivityMoneyFundLayer::tap(int em_moneyFundType)
{
	// One button claims and sells, and the state decides which. For a normal fund that has ended,
	// the state is NOT_DUE, so the tap passes the first two branches and reaches the VIP check and
	// the price. A super fund in that state leads to the recharge window instead.
	if (fund(em_moneyFundType).state != PlayerClaims::NOT_DUE) {
		// The check after the claim reads the fund afresh and holds once the user record marks the
		// share as taken.
		ask(InteractActivity::getInstance().acceptMoneyFundReward(em_moneyFundType),
		    {.onSuccess = tellGain, .changes = [em_moneyFundType](const User&) {
			     return fund(em_moneyFundType).state == PlayerClaims::TAKEN;
		     }});
	} else if (em_moneyFundType == EMMoneyFundType::SUPER) {
		openWindow("RechargeLayer");
	} else if (!Utils::vipLimiteTips(EmVipRight::buy_value_fund)) {
		// A true result of the VIP check ends the tap here. The purchase runs later, once the cost
		// is covered, and uses this layer, hence whileHere().
		Costs().money(PubDesignGlobal::MONEY_BUY_FUND_NORMAL).cover(whileHere([this] { buy(); }));
	}
}

void ActivityMoneyFundLayer::buy()
{
	// Only the effect is started here. The new state of the fund reaches the screen through
	// moneyFund, which the constructor follows.
	const auto celebrate = [this](const Event&) {
		control("Panel_Effect").setVisible(true);
		engine::timelines().play("ActivityUi_FundReward", "AnimationBuySuccessfuly");
	};
	ask(InteractActivity::getInstance().buyMoneyFund(EMMoneyFundType::NORMAL),
	    {.onSuccess = celebrate, .changes = &User::moneyFund});
}

class ActivityMonthCardLayer : public Layer {
public:
	ActivityMonthCardLayer();

private:
	void show();
};

ActivityMonthCardLayer::ActivityMonthCardLayer()
{
	addLayout("ActivityUi_MonthCard");
	// The items of the card are the same whether or not the player holds it, so they are shown
	// once here and not in show().
	showItems(control("T_ItemContainer"), Rewards::decode(PubModel::getInstance().getMonthCardPack()));
	onRelease("T_Btn_Reward", [this] {
		ask(InteractActivity::getInstance().acceptMonthCardReward(),
		    {.onSuccess = tellGain, .changes = [](const User&) { return stateOf(monthCard) == PlayerClaims::TAKEN; }});
	});
	follow({&User::userChargeRecords}, [this] { show(); });
	// The text counts down the time left, and the card can run out while the layer is open. Both
	// need a new look every second, even if no purchase changes.
	every(1, [this] { show(); });
}

void ActivityMonthCardLayer::show()
{
	const int state = stateOf(monthCard);
	const bool isHeld = state != PlayerClaims::NOT_DUE;
	ClaimButton().show(*this, state);
	// Unlike the funds, the card isn't sold by this button, so without a card the button is
	// hidden. This follows the claim button's own settings so that it has the last word.
	control("T_Btn_Reward").setVisible(isHeld);
	control("T_Text_About")
	    .setText(isHeld ? Utils::formatLeftTime(Utils::getLeftTime(purchase(monthCard).deadline))
	                    : LocaleGlobal::MOON_CARD_DESC);
}

const ScreenEntry<ActivityMoneyFundLayer> funds("ActivityMoneyFundLayer");
const ScreenEntry<ActivityMonthCardLayer> card("ActivityMonthCardLayer");

} // namespace
