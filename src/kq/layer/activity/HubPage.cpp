/*
 * Holds the table that ties each kind of activity to its tab and panel, and looks kinds up in it.
 * Rows with a function in isListed are standing pages, which the function shows or hides; rows
 * without one stand for activities that the server runs. The functions read the user record, the
 * pack table or the hot configuration at each call, so their answer can change while the game
 * runs. find() is the way in from outside and gives null for a kind without a row.
 */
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

// Standing pages that have no condition need this function, because a null isListed means a tab
// for each running activity instead.
bool always()
{
	return true;
}

// Until the player has taken the gift for the first purchase and those for the sum of all purchases.
bool hasChargeGifts()
{
	const InteractUser& player = InteractUser::getInstance();
	// The pack for the first purchase has its own flag and isn't among these records, so one is
	// subtracted from the size of the table. With 6 packs, the page stays while fewer than 5
	// records exist, or while the flag is unset.
	const auto gifts = std::ssize(player.getGrandTotalChargeRecords());
	return !player.record().firstCharge_reward || gifts < PubModel::getInstance().getFirstChargePack().size() - 1;
}

bool hasGiftCodes()
{
	// The setting is a negative: gift codes are listed unless the configuration turns them off.
	return !HotConfig::getInstance().values()["noGiftCode"].flag();
}

// The value in takes must match the arguments in the panel's ScreenEntry: SuperShopLayer has
// Record here and Value there. Fields left out at the end of a row keep their defaults, so a row
// that needs a dot but no feature writes 0 before it, and the meal row also nullptr. Seven kinds
// share DoubleRewardLayer, which picks its picture in bannerOf() in Notices.cpp; a new kind of
// double reward needs an entry there too.
constexpr HubPage pages[] = {
    {View::FIRST_CHARGE_PACKS, HubPage::Purchases, "135", "FirstChargeRewadsLayer", HubPage::Nothing, hasChargeGifts, 0,
     dots::firstCharge},
    {View::SEVEN_DAYS_FUNDS, HubPage::Purchases, "130", "SevenDaysFundLayer", HubPage::Nothing, Utils::isNeedShow7Fund,
     0, dots::sevenDaysFund},
    {View::EVERY_DAY_BUY_MONEY, HubPage::Events, "11", "ActivityDailyBuyMoneyLayer", HubPage::ActivityAndRecord},
    {View::EVERY_DAY_CONSUME_MONEY, HubPage::Events, "12", "ActivityDailyConsumeMoneyLayer",
     HubPage::ActivityAndRecord},
    {View::MONEY_LOTTERY_DISCOUNT_ACTIVITY, HubPage::Events, "Normal", "ActivityDiscountMoneyLayer", HubPage::Activity},
    {View::ACTIVITY_TOTAL_MONEY, HubPage::Purchases, "15", "ActivityTotalMoneyLayer", HubPage::ActivityAndRecord},
    {View::ACTIVITY_BUY_MONEY, HubPage::Purchases, "20", "ActivityBuyMoneyLayer", HubPage::ActivityAndRecord},
    {View::ACTIVITY_CONSUME_MONEY, HubPage::Purchases, "25", "ActivityConsumeMoneyLayer", HubPage::ActivityAndRecord},
    {View::SHAKE_MOMNEY_DOUBLE_COIN, HubPage::Events, "125", "DoubleRewardLayer", HubPage::Activity},
    {View::TEST_COPY_DOUBLE_REWARD, HubPage::Events, "75", "DoubleRewardLayer", HubPage::Activity},
    {View::GCLD_COIN_DOUBLE_REWARD, HubPage::Events, "90", "DoubleRewardLayer", HubPage::Activity},
    {View::GET_DAILY_LIFE_DOUBLE, HubPage::Events, "100", "DoubleRewardLayer", HubPage::Activity},
    {View::SEARCH_DOUBLE_REWARD, HubPage::Events, "80", "DoubleRewardLayer", HubPage::Activity},
    {View::SLIM_BEAUTY_DOUBLE_REWARD, HubPage::Events, "85", "DoubleRewardLayer", HubPage::Activity},
    {View::GCLD_GEM_DOUBLE_REWARD, HubPage::Events, "95", "DoubleRewardLayer", HubPage::Activity},

    {View::DAILY_SIGN, HubPage::Daily, "30", "SignInLayer", HubPage::Nothing, always},
    {View::ONLINE_PACKS, HubPage::Daily, "40", "OnlineRewadsLayer", HubPage::Nothing, always,
     EMFunction::activity_online_pack, dots::onlinePack},
    {View::LEVEL_PACKS, HubPage::Packs, "35", "LevelRewadsLayer", HubPage::Nothing, always,
     EMFunction::activity_level_pack, dots::levelPack},
    {View::SEVEN_DAYS_PACKS, HubPage::Packs, "10", "SevenDaysRewadsLayer", HubPage::Nothing, always,
     EMFunction::activity_7days_pack, dots::sevenDaysPack},
    {View::SUPER_MYSTERY_SHOP, HubPage::Events, "50", "SuperShopLayer", HubPage::Record},
    {View::ACTIVITY_EAT_FOOD, HubPage::Events, "65", "ActivityFoodLayer", HubPage::ActivityAndRecord, nullptr, 0,
     dots::meal},
    {View::EXPIRY_DATE_CODE, HubPage::Daily, "Normal", "ConvertRewardLayer", HubPage::Nothing, hasGiftCodes},
};

} // namespace

// The result points into the constant table, so it stays valid for the whole run and callers don't
// own it. If a kind had two rows, the first would win.
const HubPage* HubPage::find(int em_activityViewType)
{
	const auto* const page = std::ranges::find(pages, em_activityViewType, &HubPage::em_activityViewType);
	return page == std::end(pages) ? nullptr : page;
}
