/*
 * Builds two plain panels that announce a running activity: one for doubled rewards, one for
 * cheaper recruiting. Their constructors fill in all texts from the activity, and nothing is
 * updated afterwards, so a changed activity needs a new panel. Both need an activity that exists,
 * as they read it without a test. example() makes sample activities in the server's packed form,
 * which the screen entries at the end hand over with the panels.
 */
#include "kq/component/frame/Windows.h"
#include "kq/dm/ActivityDM.h"
#include "kq/interact/Activities.h"
#include "kq/layer/Layer.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/packed/ActivityDiscount.h"
#include "vtk/packed/ActivityPeriod.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <algorithm>

namespace {

using Kind = EMActivity;
using ActivityPtr = Found<ActivityDM>;

std::string periodOf(const ActivityDM& activity)
{
	return Utils::formatTimeYMDH(activity.startTime) + " -- " + Utils::formatTimeYMDH(activity.endTime);
}

// Maps a kind to its picture, so SEARCH_DOUBLE_REWARD gives ActivityTitle_80.jpg. A kind that
// isn't in the table is logged and gets the first picture, number 75, so the panel still has a
// banner.
std::string bannerOf(const engine::Value& em_activity)
{
	struct Banner {
		int em_activity;
		int number;
	};
	constexpr Banner banners[] = {{Kind::TEST_COPY_DOUBLE_REWARD, 75},   {Kind::GCLD_COIN_DOUBLE_REWARD, 90},
	                              {Kind::GET_DAILY_LIFE_DOUBLE, 100},    {Kind::SEARCH_DOUBLE_REWARD, 80},
	                              {Kind::SLIM_BEAUTY_DOUBLE_REWARD, 85}, {Kind::GCLD_GEM_DOUBLE_REWARD, 95},
	                              {Kind::SHAKE_MOMNEY_DOUBLE_COIN, 125}};
	const auto* banner = std::ranges::find(banners, em_activity.integer(), &Banner::em_activity);
	if (banner == std::end(banners)) {
		engine::log("[ERROR]<DoubleRewardLayer>em_activity=" + engine::numberText(em_activity.number()));
		banner = std::begin(banners);
	}
	return "texture/Activity/ActivityTitle_" + std::to_string(banner->number) + ".jpg";
}

// Tells that a feature brings twice as much for a while.
class DoubleRewardLayer : public Layer {
public:
	explicit DoubleRewardLayer(const ActivityPtr& activity)
	{
		addLayout("ActivityUi_FundReward_0");
		control("T_TitlePic").setPicture(bannerOf(activity->getPublicActivity().em_activity));
		control("Text_Name").setText(Utils::getActivityName(*activity));
		control("T_Text_Time").setText(periodOf(*activity));
		control("T_Text_Instructions_1").setText(activity->getPublicActivity().description.text());
	}
};

// Tells that recruiting heroes for yuanbao is cheaper for a while.
class ActivityDiscountMoneyLayer : public Layer {
public:
	explicit ActivityDiscountMoneyLayer(const ActivityPtr& activity)
	{
		addLayout("ActivityUi_TimeLimit");
		// The discount is stored in percent and shown in tenths, as is usual in Chinese. Dividing
		// by 10.0 keeps the fraction: 75 becomes 7.5, where whole numbers would give 7.
		control("T_Text_Discount").setText(engine::numberText(activity->discount / 10.0));
		control("T_Text_Time").setText(periodOf(*activity));
		onRelease("T_Btn_Recharge", [] { openWindow("BarLayer"); });
	}
};

// The details are appended to the packed period, so the period must come first and the details
// must be packed already. The activity lasts one day, 86400 seconds from its start.
ActivityPtr example(int em_activity, const std::string& details, const char* description)
{
	constexpr int noon = 1425700800;
	constexpr int day = 24 * 60 * 60;
	const std::string datas = packed::write(packed::ActivityPeriod{noon, noon + day}) + details;
	return std::make_shared<ActivityDM>(engine::Value::record(
	    {{"em_activity", em_activity}, {"datas", engine::Bytes{datas}}, {"description", description}}));
}

// No details are needed, since this panel reads just the kind, name, period and description. The
// kind is one that bannerOf() knows.
const ScreenEntry<DoubleRewardLayer, ActivityPtr> doubleEntry("DoubleRewardLayer", [] {
	return example(Kind::SEARCH_DOUBLE_REWARD, "", "活动期间，探索的奖励翻倍。");
});
// The 75 is read back as the discount and shown as 7.5. The description is empty because this
// panel doesn't show one.
const ScreenEntry<ActivityDiscountMoneyLayer, ActivityPtr> discountEntry("ActivityDiscountMoneyLayer", [] {
	return example(Kind::MONEY_RECRUIT_DISCOUNT, packed::write(packed::ActivityDiscount{75}), "");
});

} // namespace
