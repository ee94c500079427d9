/*
 * Checks what a player may buy: how often his VIP level allows it, what the next purchase costs,
 * how the dialog words it, and when gifts and the fund are offered. The tests set counters and
 * packed records on the shared user and then call functions of Utils, which combine them with the
 * vip table and, for activity copies, with the activities that were announced before. One test
 * goes on to the dialog and the window that follow when a right is missing.
 */
#include "kq/interact/Purchases.h"
#include "kq/component/dialog/VipTip.h"
#include "kq/rules/Boosts.h"

#include "kq/interact/Activities.h"
#include "kq/interact/Funds.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/PubModel.h"
#include "kq/util/Time.h"
#include "tests/Play.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMRecruit.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/FundDay.h"

using engine::Value;

namespace {

class Purchases : public Play {
protected:
	Purchases()
	{
		EXPECT_EQ(PubModel::getInstance().load("vip"), "");
		player.updateUser(Value::record({{"id", 1}}));
	}

	InteractUser& player = InteractUser::getInstance();
};

} // namespace

TEST_F(Purchases, HigherVipLevelsAllowMore)
{
	// The next level is the first one that allows more, not simply the following one. With copyNum
	// at VIP 0 it is VIP 4, because the levels between bring nothing new.
	const struct {
		int vip;
		int right;
		double times;
		int nextVip; // 0 if no level allows more
		double nextTimes;
	} cases[] = {
	    {0, EmVipRight::coin_recruit_num, 10, 1, 12},         {0, EmVipRight::copyNum, 0, 4, 1},
	    {2, EmVipRight::buy_hard_copy_num, 2, 4, 3},          {3, EmVipRight::turntable_all_receive, 0, 6, 1},
	    {6, EmVipRight::turntable_all_receive, 1, 0, 0},      {15, EmVipRight::buy_life_num, 16, 0, 0},
	    {0, EmVipRight::siege_treasureboxes_double, 0, 0, 0},
	};
	for (const auto& [vip, right, times, nextVip, nextTimes] : cases) {
		SCOPED_TRACE(right);
		player.user->vip = vip;
		const auto [current, next] = Utils::calAddRigtLevelAndnum(right);
		EXPECT_EQ(current.vip, vip);
		EXPECT_EQ(current.times, times);
		EXPECT_EQ(next ? next->vip : 0, nextVip);
		EXPECT_EQ(next ? next->times : 0, nextTimes);
	}

	player.user->vip = 1;
	// The list is indexed by VIP level from 0 on. VIP 1 allows 2 times and VIP 2 no more than
	// that, so VIP 3 with its 5 is next. Without the last entry there is no next level.
	EXPECT_EQ(Utils::calAddRigtShopBuyNum({1, 2, 2, 5}).next->vip, 3);
	EXPECT_FALSE(Utils::calAddRigtShopBuyNum({1, 2, 2}).next);
}

TEST_F(Purchases, AMissingRightLeadsToTheRechargeWindow)
{
	player.user->vip = 6;
	// The result is true if the right is missing, so a caller has to stop then. VIP 6 is the first
	// level with this right.
	EXPECT_FALSE(Utils::vipLimiteTips(EmVipRight::turntable_all_receive));
	player.user->vip = 5;
	EXPECT_TRUE(Utils::vipLimiteTips(EmVipRight::turntable_all_receive));
	EXPECT_EQ(question(), LocaleGlobal::need_vip_level(6));
	agree();
	EXPECT_TRUE(exists("RechargeLayer"));
}

TEST_F(Purchases, PricesRiseWithEarlierOnes)
{
	User& user = *player.user;
	user.lifeAddedTimes = 2;
	user.energyAddedTimes = 1;
	user.shakeMoneyTreeTimes = 10;
	user.pvpBuyTimes = 5;
	user.coinRecruitNum = 7;
	user.elitePveTimes = pack(std::vector<packed::EliteAttempts>{{.id = 3, .bought = 1}, {.id = 4, .bought = 3}});
	InteractActivity& activities = InteractActivity::getInstance();
	// The announcement and the purchases come in two messages, joined by the id 30. The copyNum
	// case below passes the same id as its kind.
	activities.pushStartActivity(Value::record(
	    {{"id", 30}, {"em_activity", EMActivity::COPY}, {"datas", engine::Bytes{{EMActivityCopy::GONG_CHENG, 1}}}}));
	activities.showIn(scene->life());
	EXPECT_TRUE(Utils::checkActivityExist(EMActivity::COPY));
	EXPECT_FALSE(Utils::checkActivityExist(EMActivity::ELF_BOSS));
	activities.loadActivityDatasResponse(Value::list({Value::record({{"publicActivity_id", 30}, {"buy_times", 2}})}));
	// What the kind means depends on the right: the id of the elite record, the way to recruit, or
	// the id of the activity. Elite record 4 was bought 3 times and costs 20, whereas 5 has no
	// record and starts at 10. Activity 31 doesn't exist and gives a price of 0.
	const struct {
		int right;
		int kind;
		double price;
		double amount;
		double bought;
	} cases[] = {
	    {EmVipRight::buy_life_num, 0, 100, 80, 2},
	    {EmVipRight::buy_energy_num, 0, 50, 16, 1},
	    {EmVipRight::buy_money_num, 0, 20, 1, 10},
	    {EmVipRight::buy_sport_num, 0, 20, 1, 5},
	    {EmVipRight::buy_hard_copy_num, 4, 20, 1, 3},
	    {EmVipRight::buy_hard_copy_num, 5, 10, 1, 0},
	    {EmVipRight::coin_recruit_num, EMRecruit::COIN_ONE, 10000, 1, 7},
	    {EmVipRight::coin_recruit_num, EMRecruit::COIN_TEN, 90000, 10, 7},
	    {EmVipRight::copyNum, 30, 180, 1, 2},
	    {EmVipRight::copyNum, 31, 0, 1, 0},
	    {EmVipRight::receive_tickets_num, 0, 0, 1, 0},
	};
	for (const auto& [right, kind, price, amount, bought] : cases) {
		SCOPED_TRACE(testing::Message() << right << " " << kind);
		const Utils::Purchase purchase = Utils::calYBandAddedTimesCount(right, kind);
		EXPECT_EQ(purchase.price, price);
		EXPECT_EQ(purchase.amount, amount);
		EXPECT_EQ(purchase.bought, bought);
	}
	// The price starts at 20 and rises by 10 with each earlier purchase: five from the start cost
	// 20 + 30 + 40 + 50 + 60 = 200, and one after 3 earlier ones costs 50.
	EXPECT_EQ(Utils::getAddedCost(0, 5), 200);
	EXPECT_EQ(Utils::getAddedCost(3, 1), 50);
	// Here 2147483647 * 10 + 20 is beyond the range of int, so the sum has to be done in a wider
	// type.
	EXPECT_EQ(Utils::getAddedCost(2147483647, 1), 21474836490) << "whatever the server tells";
}

TEST_F(Purchases, AreExplainedInThreeLines)
{
	// VIP 5 allows 6 times and VIP 6 allows 8. After 2 purchases 6 - 2 = 4 are left, hence 4/6
	// below.
	const Utils::DailyTimes times{{5, 6}, {{6, 8}}};
	const auto sport = Utils::countToTimesStr(EmVipRight::buy_sport_num, {.price = 20, .bought = 2}, times, true);
	EXPECT_EQ(sport.question, "确定花费20元宝购买1次？");
	EXPECT_EQ(sport.today, "VIP5今日可购买次数:4/6");
	EXPECT_EQ(sport.nextLevel, "[提示]VIP6可购买次数:8");
	// All 6 times are used up, so a notice replaces the question, and without a higher level the
	// third line stays empty.
	const auto last = Utils::countToTimesStr(EmVipRight::buy_life_num, {.bought = 6}, {{5, 6}, {}}, false);
	EXPECT_EQ(last.question, LocaleGlobal::tip_buy_max_times);
	EXPECT_EQ(last.nextLevel, "");
	const auto tickets = Utils::countToTimesStr(EmVipRight::receive_tickets_num, {}, times, true);
	EXPECT_EQ(tickets.question, LocaleGlobal::tip_buy_ticket_new);
	EXPECT_EQ(tickets.today, "VIP5今日可免费领取扫荡券6张");
}

TEST_F(Purchases, GiftsOfReachedVipLevelsAreOffered)
{
	player.user->vip = 2;
	// A 1 marks a gift that was taken. The only one left, in place 3, belongs to a level above VIP
	// 2.
	player.user->vipBuyGiftDatas = engine::Bytes{{1, 1, 1, 0}};
	EXPECT_FALSE(Utils::judgeVipBuyRange(0, 3));
	player.user->vipBuyGiftDatas = engine::Bytes{{1, 0}};
	EXPECT_TRUE(Utils::judgeVipBuyRange(0, 3));
	EXPECT_FALSE(Utils::judgeVipBuyRange(2, 3));
}

TEST_F(Purchases, TheFundIsShownUntilAllIsTaken)
{
	constexpr int week = 7 * 24 * 60 * 60;
	constexpr int fund = 100;
	auto& serverCreateTime = DataWarehouse::getInstance().serverCreateTime;
	// The server is one second short of a week old here. At exactly a week, the offer is over.
	serverCreateTime = Utils::getServerTime() - week + 1;
	EXPECT_TRUE(Utils::isNeedShow7Fund());
	serverCreateTime = Utils::getServerTime() - week;
	EXPECT_FALSE(Utils::isNeedShow7Fund());

	// The charge with the sequence 100 is the purchase of the fund, but on its own, without
	// records of its days, it doesn't bring the fund back.
	player.user->userChargeRecords = pack(std::vector<packed::Charge>{{.sequence = 2}, {.sequence = fund}});
	EXPECT_FALSE(Utils::isNeedShow7Fund());
	std::vector<packed::FundDay> days(6, {.reached = 1, .taken = 1});
	player.user->sevenFoundRecords = pack(days);
	EXPECT_TRUE(Utils::isNeedShow7Fund()) << "a missing day is not taken";
	// With the seventh day taken nothing is left to collect, so the fund goes away although it was
	// bought.
	days.push_back({.reached = 1, .taken = 1});
	player.user->sevenFoundRecords = pack(days);
	EXPECT_FALSE(Utils::isNeedShow7Fund());
}
