#include "kq/layer/activity/HubPage.h"

#include "kq/dm/FirstChargePackDM.h"
#include "kq/interact/Funds.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/HotConfig.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/em/EMFunction.h"

#include <algorithm>

namespace {

using View = EMActivityViewType;

bool always()
{
	return true;
}

// Until the player has taken the gift for the first purchase and those for the sum of all purchases.
bool hasChargeGifts()
{
	const InteractUser& player = InteractUser::getInstance();
	const auto gifts = std::ssize(player.getGrandTotalChargeRecords());
	return !player.record().firstCharge_reward || gifts < PubModel::getInstance().getFirstChargePack().size() - 1;
}

bool hasGiftCodes()
{
	return !HotConfig::getInstance().values()["noGiftCode"].flag();
}

constexpr HubPage pages[] = {
    {View::FIRST_CHARGE_PACKS, HubPage::Purchases, "gift/red, yuanbao", "FirstChargeRewadsLayer", HubPage::Nothing,
     hasChargeGifts, 0, dots::firstCharge},
    {View::SEVEN_DAYS_FUNDS, HubPage::Purchases, "ingot chest/blue, 7/gold", "SevenDaysFundLayer", HubPage::Nothing,
     Utils::isNeedShow7Fund, 0, dots::sevenDaysFund},
    {View::EVERY_DAY_BUY_MONEY, HubPage::Events, "ingots/gold, calendar/red", "ActivityDailyBuyMoneyLayer",
     HubPage::ActivityAndRecord},
    {View::EVERY_DAY_CONSUME_MONEY, HubPage::Events, "bag, calendar/red", "ActivityDailyConsumeMoneyLayer",
     HubPage::ActivityAndRecord},
    {View::MONEY_LOTTERY_DISCOUNT_ACTIVITY, HubPage::Events, "lantern/red", "ActivityDiscountMoneyLayer",
     HubPage::Activity},
    {View::ACTIVITY_TOTAL_MONEY, HubPage::Purchases, "ingots/gold", "ActivityTotalMoneyLayer",
     HubPage::ActivityAndRecord},
    {View::ACTIVITY_BUY_MONEY, HubPage::Purchases, "yuanbao/gold", "ActivityBuyMoneyLayer", HubPage::ActivityAndRecord},
    {View::ACTIVITY_CONSUME_MONEY, HubPage::Purchases, "stall/red", "ActivityConsumeMoneyLayer",
     HubPage::ActivityAndRecord},
    {View::SHAKE_MOMNEY_DOUBLE_COIN, HubPage::Events, "money tree, double/red", "DoubleRewardLayer", HubPage::Activity},
    {View::TEST_COPY_DOUBLE_REWARD, HubPage::Events, "attack/gold, double/red", "DoubleRewardLayer", HubPage::Activity},
    {View::GCLD_COIN_DOUBLE_REWARD, HubPage::Events, "coin, double/red", "DoubleRewardLayer", HubPage::Activity},
    {View::GET_DAILY_LIFE_DOUBLE, HubPage::Events, "cakes/tan, double/red", "DoubleRewardLayer", HubPage::Activity},
    {View::SEARCH_DOUBLE_REWARD, HubPage::Events, "compass/teal, double/red", "DoubleRewardLayer", HubPage::Activity},
    {View::SLIM_BEAUTY_DOUBLE_REWARD, HubPage::Events, "flower/pink, double/red", "DoubleRewardLayer",
     HubPage::Activity},
    {View::GCLD_GEM_DOUBLE_REWARD, HubPage::Events, "gem/purple, double/red", "DoubleRewardLayer", HubPage::Activity},

    {View::DAILY_SIGN, HubPage::Daily, "calendar/red", "SignInLayer", HubPage::Nothing, always},
    {View::ONLINE_PACKS, HubPage::Daily, "gift/green, hourglass/gold", "OnlineRewadsLayer", HubPage::Nothing, always,
     EMFunction::activity_online_pack, dots::onlinePack},
    {View::LEVEL_PACKS, HubPage::Packs, "gift/purple, up/green", "LevelRewadsLayer", HubPage::Nothing, always,
     EMFunction::activity_level_pack, dots::levelPack},
    {View::SEVEN_DAYS_PACKS, HubPage::Packs, "gift/orange, 7/gold", "SevenDaysRewadsLayer", HubPage::Nothing, always,
     EMFunction::activity_7days_pack, dots::sevenDaysPack},
    {View::SUPER_MYSTERY_SHOP, HubPage::Events, "stall/purple, star/gold", "SuperShopLayer", HubPage::Record},
    {View::ACTIVITY_EAT_FOOD, HubPage::Events, "cakes/tan", "ActivityFoodLayer", HubPage::ActivityAndRecord, nullptr, 0,
     dots::meal},
    {View::EXPIRY_DATE_CODE, HubPage::Daily, "lantern/red", "ConvertRewardLayer", HubPage::Nothing, hasGiftCodes},
};

} // namespace

const HubPage* HubPage::find(int em_activityViewType)
{
	const auto* const page = std::ranges::find(pages, em_activityViewType, &HubPage::em_activityViewType);
	return page == std::end(pages) ? nullptr : page;
}
