/*
 * Shows the tiers of a contest in buying or spending yuanbao, and which of them the player has
 * reached. One class serves several contests: the kind of the activity picks a row of texts, and
 * that row also decides how a tier counts as reached. The activity stays the same while the screen
 * is open, but the player's record is loaded again whenever his money changes, and the cells are
 * then filled anew.
 */
#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/ActivityDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/packed/ActivityPeriod.h"
#include "vtk/packed/ActivityTier.h"

#include "engine/Text.h"

#include <algorithm>

namespace {

using Kind = EMActivity;
using View = EMActivityViewType;
using ActivityPtr = Found<ActivityDM>;

// What the contests call their sums.
struct Look {
	int em_activityViewType;
	const char* tier;
	// Empty if each purchase counts on its own.
	const char* total;
	// Changes the button, which leads to the shop instead of the recharge, and the dash between
	// the dates.
	bool isSpending = false;
};

constexpr Look looks[] = {
    {View::ACTIVITY_BUY_MONEY, "单笔充值", ""},
    {View::ACTIVITY_TOTAL_MONEY, "累计充值", "已充值元宝"},
    {View::EVERY_DAY_BUY_MONEY, "今日充值", "今日已充值元宝"},
    {View::ACTIVITY_CONSUME_MONEY, "累计消费", "已消费元宝", true},
    {View::EVERY_DAY_CONSUME_MONEY, "今日消费", "今日已消费元宝", true},
};

const Look& lookOf(const ActivityDM& activity)
{
	const int view = Utils::getEMActivityViewType(activity.getPublicActivity().em_activity.toInt());
	const auto* const look = std::ranges::find(looks, view, &Look::em_activityViewType);
	// An activity of a kind that isn't in the table gets the texts of the first row. The result
	// refers to the constant table, so a layer can keep the reference.
	return look == std::end(looks) ? looks[0] : *look;
}

// A contest in which yuanbao that are bought or spent reach one tier after the other. The rewards come by mail.
class ContestLayer : public Layer {
public:
	// The player's progress, such as a BuyTotalMoneyActivityDataVO.
	ContestLayer(const ActivityPtr& activity, const engine::Value& record);

private:
	void showRecord(const engine::Value& given);
	void fillTier(engine::Widget& cell, int number) const;
	bool isReached(int number) const;

	const ActivityPtr activity;
	const Look& look;
	engine::Value record;
	ListViewAsync tiers;
};

ContestLayer::ContestLayer(const ActivityPtr& activity, const engine::Value& record)
    : activity(activity), look(lookOf(*activity)), record(record)
{
	addLayout("ActivityUi_RechargeCommonReward");
	control("T_TitlePic")
	    .setPicture("texture/Activity/ActivityTitle_" + std::to_string(look.em_activityViewType) + ".jpg");
	control("Text_Name").setText(Utils::getActivityName(*activity));
	control("T_Time").setText(Utils::formatMonthAndDay(activity->startTime) + (look.isSpending ? "~" : "——") +
	                          Utils::formatMonthAndDay(activity->endTime));
	// Tests the first character, which is the closing zero if the text is empty. Contests without
	// a sum hide the whole line.
	control("Panel_AccumulateAmountRMB").setVisible(*look.total);
	control("Panel_AccumulateAmountRMB/Text_Recharge").setText(look.total);
	control("T_Btn_Recharge/Text_Recharge").setText(look.isSpending ? "前往商店" : "前往充值");
	onRelease("T_Btn_Recharge",
	          [isSpending = look.isSpending] { openWindow(isSpending ? "ShopMainLayer" : "RechargeLayer"); });
	// Comes before showRecord(), which updates the cells that are set up here. The cells are
	// numbered from 1.
	tiers.fill(control<engine::ListView>("UnitContainer"),
	           {static_cast<int>(activity->needAndRewards.size()), "ActivityUi_RechargeAccumulativeRewardUnit",
	            "Panel_RewrdUnit", [this](engine::Widget& cell, int number) { fillTier(cell, number); }});
	showRecord(record);
	// The player can buy and spend while other windows cover this one.
	follow({&User::money, &User::moneyBought}, [this] {
		InteractActivity& activities = InteractActivity::getInstance();
		ask(activities.loadActivityDatas(),
		    {.onSuccess =
		         [this, &activities](const Event&) {
			         // Names the member explicitly, because the constructor's parameter has the
			         // same name and no longer exists when the reply arrives.
			         showRecord(activities.getActivityDataVO(this->activity->getPublicActivity().id.integer()));
		         },
		     .mustArrive = true,
		     .showsSpinner = false});
	});
}

void ContestLayer::showRecord(const engine::Value& given)
{
	// Stored before the cells are updated, because isReached() reads it from the field.
	record = given;
	control("T_AmountRecharge").setText(engine::numberText(record["totalMoney"].number()));
	tiers.updateUnits();
}

void ContestLayer::fillTier(engine::Widget& cell, int number) const
{
	const auto& [need, rewards] = activity->needAndRewards[number - 1];
	const bool isDone = isReached(number);
	engine::control(cell, "Text_Recharge").setText(look.tier);
	engine::control(cell, "T_AmountRecharge").setText(std::to_string(need));
	engine::control(cell, "Panel_Rewarded").setVisible(isDone);
	engine::Widget& icons = engine::control(cell, "T_ItemContainer");
	icons.setVisible(!isDone);
	// Cells are filled again with each new record, but their rewards stay the same, so the icons
	// are added only once. This relies on a cell keeping its tier.
	if (icons.children().empty()) {
		showItems(icons, rewards);
	}
}

bool ContestLayer::isReached(int number) const
{
	if (*look.total) {
		// The sum itself is enough: 500 reaches the tiers of 100 and 500, but not the one of 1000.
		return record["totalMoney"].number() >= activity->needAndRewards[number - 1].need;
	}
	// One byte for each tier.
	const std::string& flags = record["values"].text();
	// The bytes are compared with the number 0, not with the digit "0". A tier beyond the end of
	// the text counts as not reached, so the single byte in progress() marks only the first of
	// three tiers.
	return number <= std::ssize(flags) && flags[number - 1] != 0;
}

ActivityPtr example(int em_activity)
{
	constexpr int noon = 1425700800;
	constexpr int day = 24 * 60 * 60;
	// The packed data starts with the period, followed by the tiers one after the other. The
	// contest lasts one day.
	std::string datas = packed::write(packed::ActivityPeriod{noon, noon + day});
	for (const int need : {100, 500, 1000}) {
		packed::ActivityTier tier{.need = need};
		// A fifth of the need comes back as the reward: 20, 100 and 200.
		tier.rewards[0] = {.em_properties = EMProperties::MONEY, .count = need / 5};
		datas += packed::write(tier);
	}
	return std::make_shared<ActivityDM>(
	    engine::Value::record({{"id", 1}, {"em_activity", em_activity}, {"datas", engine::Bytes{datas}}}));
}

engine::Value progress()
{
	// Serves all the contests below: those with a sum read totalMoney, the one for single
	// purchases reads the bytes.
	return engine::Value::record({{"publicActivity_id", 1}, {"totalMoney", 500}, {"values", engine::Bytes{"\1"}}});
}

using Entry = ScreenEntry<ContestLayer, ActivityPtr, engine::Value>;
// The same class is registered under five names. What a screen shows depends on the activity it is
// given, not on the name that opened it, so each example creates an activity of the fitting kind.
const Entry single(
    "ActivityBuyMoneyLayer", [] { return example(Kind::BUY_MONEY); }, progress);
const Entry total(
    "ActivityTotalMoneyLayer", [] { return example(Kind::BUY_TOTAL_MONEY); }, progress);
const Entry spent(
    "ActivityConsumeMoneyLayer", [] { return example(Kind::CONSUME_MONEY); }, progress);
const Entry today(
    "ActivityDailyBuyMoneyLayer", [] { return example(Kind::EVERY_DAY_BUY_TOTAL_MONEY); }, progress);
const Entry spentToday(
    "ActivityDailyConsumeMoneyLayer", [] { return example(Kind::EVERY_DAY_CONSUME_TOTAL_MONEY); }, progress);

} // namespace
