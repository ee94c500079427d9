/*
 * Checks what purchases and VIP levels change, both in the server's record and on the recharge
 * screen. Purchases are credited directly on the practice server, without a payment; the client is
 * told of the new record, and after a short wait the screen's texts are read. Gifts of the VIP
 * levels are bought with taps on the screen itself.
 */
#include "practice/answers/Recharge.h"
#include "kq/interact/InteractUser.h"
#include "tests/Play.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/packed/Charge.h"

#include "engine/Controls.h"

namespace {

// The ids that credit takes. In these tests each product also has its tile at the place of the
// same number: monthCard is 2, and onTile(2, ...) reads its text.
constexpr int monthCard = 2;
constexpr int sixYuan = 3;
constexpr int thirtyYuan = 4;
constexpr int day = 24 * 60 * 60;

class Recharge : public Play {
protected:
	void enter(const std::string& account)
	{
		play(account);
		player = &server.player(account);
	}
	// The text of a product's tile, by the place in the list.
	std::string onTile(int place, std::string_view text)
	{
		// Places count from 1, children from 0.
		return engine::control(*control("T_UnitContainer").children()[place - 1], text).text();
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Recharge, APurchaseRaisesTheVipLevelAndChangesTheTiles)
{
	enter("lv5");
	open("RechargeLayer");
	wait(0.5);
	EXPECT_EQ(text("T_VIP_Number"), "0");
	EXPECT_EQ(text("T_Text_Number"), "60");
	EXPECT_EQ(text("T_Text_Demand"), "0/60");
	ASSERT_EQ(control("T_UnitContainer").children().size(), 8u) << "the fund of the first days is offered elsewhere";
	EXPECT_EQ(onTile(4, "T_Text_Diamond"), "300元宝");
	EXPECT_EQ(onTile(4, "T_Text_Instructions"), "首次购买双倍奖励！");

	const int money = player->money;
	EXPECT_TRUE(practice::credit(*player, thirtyYuan));
	wait(0.3);
	// The first purchase of a product counts double: 2 * 300 = 600.
	EXPECT_EQ(player->money, money + 600);
	EXPECT_EQ(text("T_VIP_Number"), "2") << "one purchase can bring several levels";
	// Only the 300 that were paid for count towards the next level, not the 300 added.
	EXPECT_EQ(text("T_Text_Demand"), "300/500");
	EXPECT_EQ(onTile(4, "T_Text_Instructions"), "额外赠送15元宝");

	practice::credit(*player, thirtyYuan);
	practice::credit(*player, sixYuan);
	practice::credit(*player, sixYuan);
	// The second purchase of 300 brings 15 more, the first of 60 is doubled, the second of 60
	// brings nothing extra: 600 + 315 + 120 + 60 = 1095.
	EXPECT_EQ(player->money, money + 600 + 315 + 120 + 60);
	// 300 + 300 + 60 + 60 = 720.
	EXPECT_EQ(player->moneyBought, 720) << "without what is added for free";
	wait(0.3);
	EXPECT_EQ(onTile(3, "T_Text_Instructions"), "");
	EXPECT_FALSE(practice::credit(*player, 9));
	expectSameRecords();
}

TEST_F(Recharge, AMonthCardCanBeRenewedAndCountsItsTime)
{
	enter("lv5");
	open("RechargeLayer");
	const std::int64_t now = server.now();
	practice::credit(*player, monthCard);
	// A reference into the server's record: it follows the renewal, and the loop below sets the
	// deadline through it.
	std::int64_t& deadline = player->userChargeRecords[1]->deadline;
	EXPECT_EQ(deadline, player->world.dayEnds() + 29 * day) << "today is the first of thirty days";
	practice::credit(*player, monthCard);
	// A renewal adds 30 days to the old deadline instead of starting again from today: 29 + 30 =
	// 59.
	EXPECT_EQ(deadline, player->world.dayEnds() + 59 * day);

	constexpr int hour = 60 * 60;
	// The time left is rounded down to its largest unit: 2 days and 5 hours are told as 2 days, 3
	// hours and 10 minutes as 3 hours.
	for (const auto& [left, told] : std::vector<std::pair<int, std::string>>{
	         {2 * day + 5 * hour, "剩余时间：2天"}, {3 * hour + 600, "剩余时间：3小时"}, {3, "剩余时间不足1小时"}}) {
		deadline = now + left;
		wait(0.5);
		EXPECT_EQ(onTile(2, "T_Text_Instructions"), told);
	}
	// The last deadline was 3 seconds ahead, so the card runs out during this wait and the tile
	// offers it anew.
	wait(4);
	EXPECT_EQ(onTile(2, "T_Text_Instructions"), "连续30天领丰厚奖励");
}

TEST_F(Recharge, PrivilegesOpenAtTheAskedLevel)
{
	enter("lv30");
	open("RechargeLayer", "EM_VIEW_VIP");
	wait(0.6);
	EXPECT_EQ(text("T_Text_PrivilegeIntroduce"), "VIP3特权介绍");
	// Pages count from 1 and levels from 0, so VIP 3 is on page 4. Without a level in the call,
	// the player's own one is opened.
	EXPECT_EQ(text("T_Text_Page"), "4/16");
	tap("Btn_Under");
	EXPECT_EQ(text("T_Text_Page"), "5/16");
	tap("Btn_TopUp");
	EXPECT_FALSE(shown("T_Text_Page"));
	tap("T_Btn_Cancel");
	wait(1);

	open("RechargeLayer", "EM_VIEW_VIP", 0);
	EXPECT_EQ(text("T_Text_Page"), "1/16") << "0 is a level, too";
	EXPECT_FALSE(shown("Btn_On"));
	EXPECT_FALSE(shown("Btn_Buy"));
	tap("T_Btn_Cancel");
	wait(1);

	player->vip = 15;
	wait(0.3);
	open("RechargeLayer", "EM_VIEW_VIP");
	EXPECT_EQ(text("T_Text_Page"), "16/16");
	EXPECT_FALSE(shown("Btn_Under"));
	EXPECT_FALSE(shown("T_Text_Demand")) << "there is no higher level";
}

TEST_F(Recharge, EachVipLevelSellsItsGiftOnce)
{
	enter("lv30");
	open("RechargeLayer", "EM_VIEW_VIP", 1, true);
	wait(0.6);
	const int money = player->money;
	tap("Btn_Buy");
	wait(0.3);
	EXPECT_EQ(toast(), "购买成功");
	EXPECT_EQ(player->money, money - 100);
	EXPECT_FALSE(shown("Btn_Buy"));
	EXPECT_TRUE(shown("Image_Buy"));
	// Three turns lead from level 1 to level 4, whose gift asks for more than this player has.
	for (int page = 2; page <= 4; ++page) {
		tap("Btn_Under");
	}
	tap("Btn_Buy");
	wait(0.3);
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::NOT_ENOUGH_VIP));
	EXPECT_EQ(player->money, money - 100);
	expectSameRecords();
}
