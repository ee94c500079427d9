/*
 * Checks the screens for beauties: summoning, lingering, breakthroughs, the follower in the city,
 * fondness and the rooms where beauties earn goods. BeautyScreens opens the main layer for a rich
 * lord, and BeautyRooms builds on it with emptied rooms. Tests set the server's record, wait until
 * the client has it, press buttons and then compare screen, red dots and record. Several of them
 * tap twice or lose an answer to prove that nothing is paid or collected twice.
 */
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/reddots/Dots.h"
#include "tests/Play.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/SlimRoom.h"

namespace {

class BeautyScreens : public Play {
protected:
	// The lord has the coin and the props for everything.
	void visit(const std::string& account)
	{
		// The pointer has to be set before give() is called, which trades through it. The tests
		// lower coin, level or fragments afterwards where they need a shortage.
		play(account);
		player = &server.player(account);
		player->coin = 100000000;
		give(EMProp::BEAUTY_BREAK_NVWASHI, 100000);
		wait(0.3);
		open("BeautyMainLayer");
		wait(0.5);
	}
	void give(int em_prop, int count)
	{
		// An empty price and one gain make the trade a gift, and 0 stands for success. A failure
		// leaves give() but doesn't stop the test that called it.
		ASSERT_EQ(player->trade({}, {{.em_properties = EMProperties::PROP, .id = em_prop, .count = count}}), 0);
	}
	// Asks the client's own count rather than the server's, so the answer to a request must have
	// arrived before.
	int owned(int em_prop) { return InteractUser::getInstance().getPropCount(em_prop); }
	// Beauties of the design table have the same numbers as their ids.
	packed::Beauty& beauty(int id) { return *player->beauty[id]; }
	void press(const std::string& control)
	{
		tap(control);
		wait(0.5);
	}
	// The success screen gets two seconds before its button is pressed.
	void closeBreakthrough()
	{
		ASSERT_TRUE(waitFor("HeroesUI_BreackthroughSuccessUI"));
		wait(2);
		press("Bnt_Yes");
	}

	practice::Player* player = nullptr;
};

constexpr int xiaoqiao = 3;
constexpr int gift = EMProp::BEAUTY_ZIJINXIUGAI;

} // namespace

TEST_F(BeautyScreens, AreSummonedForCoinLevelAndFragments)
{
	visit("lv9");
	// One coin short of the price of 20000. The 19 fragments below are one short as well.
	player->coin = 19999;
	beauty(xiaoqiao).fragments = 19;
	wait(0.3);
	EXPECT_TRUE(shown("T_Panel_Summons"));
	EXPECT_FALSE(shown("Panel_Follow"));
	// Each tap tells the first thing that is missing.
	const auto lacks = [this](const std::string& what) {
		// The red dot must stay away as long as anything is missing.
		EXPECT_FALSE(dots::beautyGrowth());
		press("t_Btn_Summon");
		EXPECT_NE(text("T_Text_AttentionInfo").find(what), std::string::npos);
		press("ItemUnEnough/T_Btn_Commit");
	};
	// The order is fixed: coin is reported before the level, and the level before the fragments.
	// Each shortage is removed before the next one can show.
	lacks("铜币");
	player->coin = 100000;
	wait(0.3);
	lacks("10级");
	player->level = 10;
	wait(0.3);
	lacks("小乔");
	beauty(xiaoqiao).fragments = 21;
	wait(0.3);
	EXPECT_TRUE(dots::beautyGrowth());

	// The second tap follows at once, yet the price is taken a single time: 100000 falls to 80000
	// and 21 fragments to 1.
	tap("t_Btn_Summon");
	press("t_Btn_Summon");
	EXPECT_EQ(player->coin, 80000);
	EXPECT_EQ(beauty(xiaoqiao).fragments, 1);
	EXPECT_TRUE(beauty(xiaoqiao).called);
	ASSERT_TRUE(waitFor("TipsRecruit_Hero"));
	wait(3);
	press("Panel_Shade");
	EXPECT_TRUE(shown("Panel_Info"));
	expectSameRecords();
}

TEST_F(BeautyScreens, GrowUntilNothingIsLeftToDo)
{
	visit("lv14");
	player->vip = 4;
	// Gives the beauty the full 50 lingerings of her first quality.
	beauty(xiaoqiao).lingerTimes = 0;
	give(gift, 1000000);
	wait(0.5);
	const double fightValue = RoleProp::getRoleProperties().fightValue;
	EXPECT_EQ(text("T_Value_Times"), "50/50");
	EXPECT_TRUE(dots::beautyGrowth());

	const int gifts = owned(gift);
	press("T_Btn_Lingering");
	// One lingering costs 100 gifts. Ten more cost 1000, which makes 1100 together.
	EXPECT_EQ(owned(gift), gifts - 100);
	EXPECT_EQ(text("T_Value_Property"), "法防+2");
	press("T_Btn_LingeringTen");
	EXPECT_EQ(owned(gift), gifts - 1100);
	EXPECT_EQ(beauty(xiaoqiao).lingerTimes, 11);

	for (int tier = 1; tier <= 8; ++tier) {
		SCOPED_TRACE(tier);
		// Lingers until the button disappears. The first tier goes on from 11: three tens lead to
		// 41 and nine single ones to 50. The limit of 20 rounds ends the loop if the count stops
		// growing.
		for (int round = 0; round < 20 && shown("T_Btn_Lingering"); ++round) {
			// The count runs on through all qualities, so 50 for every tier reached is the limit.
			// With fewer than ten left the button for ten would refuse.
			const bool hasTen = 50 * tier - beauty(xiaoqiao).lingerTimes >= 10;
			press(hasTen ? "T_Btn_LingeringTen" : "T_Btn_Lingering");
		}
		EXPECT_EQ(beauty(xiaoqiao).lingerTimes, 50 * tier);
		// Seven breakthroughs lead through eight tiers. At the last one neither the button nor the
		// red dot may remain.
		EXPECT_EQ(shown("T_Btn_Breakthrough"), tier < 8);
		EXPECT_EQ(dots::beautyGrowth(), tier < 8);
		if (tier < 8) {
			press("T_Btn_Breakthrough");
			closeBreakthrough();
		}
	}
	EXPECT_EQ(beauty(xiaoqiao).em_heroQuality, EMHeroQuality::ORANGE_2);
	EXPECT_TRUE(shown("T_Label_Highest"));
	EXPECT_TRUE(shown("T_Label_HighestLinger"));
	EXPECT_GT(RoleProp::getRoleProperties().fightValue, fightValue);
	expectSameRecords();
}

// A newer server can know qualities that the client's table lacks.
TEST_F(BeautyScreens, ShowWhatTheyKnowOfABeauty)
{
	constexpr int unknown = 250;
	visit("lv14");
	// A count below zero must not show more than 50 lingerings left.
	beauty(xiaoqiao).lingerTimes = -5;
	wait(0.3);
	EXPECT_EQ(text("T_Value_Times"), "50/50");
	beauty(xiaoqiao).em_heroQuality = unknown;
	wait(0.3);
	// A quality without an entry in the table is treated like the highest one, for which no next
	// step exists.
	EXPECT_TRUE(shown("T_Label_Highest"));
	beauty(xiaoqiao).em_heroQuality = EMHeroQuality::GREEN;
	wait(0.3);
	// Changes the beauty's id while the server answers, so the client hears of a beauty it doesn't
	// know. It must then leave out the success screen.
	server.onAnswer = [this](const Message&, const engine::Value&) { beauty(xiaoqiao).id = unknown; };
	press("T_Btn_Breakthrough");
	EXPECT_FALSE(exists("HeroesUI_BreackthroughSuccessUI"));
}

TEST_F(BeautyScreens, TenLingeringsNeedTheVipRightAndTenThatAreLeft)
{
	visit("lv14");
	player->vip = 0;
	// 41 of 50 are used, so nine are left, one too few for ten at once. Both refusals happen in
	// the client, and the server isn't asked.
	beauty(xiaoqiao).lingerTimes = 41;
	give(gift, 10000);
	wait(0.5);
	press("T_Btn_LingeringTen");
	EXPECT_NE(question(), "");
	press("T_Btn_Cancel");
	player->vip = 4;
	wait(0.5);
	press("T_Btn_LingeringTen");
	EXPECT_EQ(toast(), "美人缠绵次数不足10次");
	EXPECT_EQ(server.asked("lingerTenTimesBeauty"), 0);
}

TEST_F(BeautyScreens, PayOnceIfTheConnectionIsLost)
{
	visit("lv14");
	beauty(xiaoqiao).lingerTimes = 0;
	give(gift, 10000);
	wait(0.5);
	// The lingering is done on the server, but the client doesn't hear of it. After the return the
	// screen must show the new property without a second request.
	loseAnswerTo("lingerBeauty");
	tap("T_Btn_Lingering");
	wait(0.5);
	goOn("lv14");
	wait(1);
	EXPECT_EQ(beauty(xiaoqiao).lingerTimes, 1);
	EXPECT_EQ(server.asked("lingerBeauty"), 1);
	EXPECT_EQ(text("T_Value_Property"), "法防+2");
}

TEST_F(BeautyScreens, FollowTheirLordThroughTheCity)
{
	visit("lv20");
	// 0 stands for no follower.
	player->beauty_follower = 0;
	wait(0.3);
	press("T_Btn_Set");
	EXPECT_EQ(player->beauty_follower, xiaoqiao);
	EXPECT_EQ(toast(), "更改成功");
	tapText("甘夫人");
	// The mark belongs to the beauty on the screen: it is off for another one and back on for the
	// follower.
	EXPECT_FALSE(control("T_Btn_Set").isSelected());
	tapText("小乔");
	EXPECT_TRUE(control("T_Btn_Set").isSelected());
	press("T_Btn_Set");
	EXPECT_EQ(player->beauty_follower, 0);

	server.refuse("setBeautyFollow", EMError::FAILED);
	press("T_Btn_Set");
	// A refused change must not leave the mark set.
	EXPECT_FALSE(control("T_Btn_Set").isSelected());
}

// No button leads to the list yet.
TEST_F(BeautyScreens, GrowFondOfTheirLord)
{
	visit("lv14");
	give(gift, 10000);
	beauty(xiaoqiao).lingerTimes = 0;
	wait(0.5);
	press("T_Btn_Lingering");
	// The breakthrough doesn't wait for all 50 lingerings: a single one has been done here.
	press("T_Btn_Breakthrough");
	closeBreakthrough();
	control("T_Btn_Liking").setVisible(true);
	press("T_Btn_Liking");
	EXPECT_EQ(text("T_Text_Number"), "101/1000");
	EXPECT_EQ(text("T_Text_Liking"), "冷淡");
	press("EnchantressUI_Liking/T_Btn_Cancel");
	EXPECT_FALSE(exists("EnchantressUI_Liking"));

	// Opens the list with a made-up amount instead of the lord's own, so that the borders between
	// levels can be tried.
	const auto shows = [this](int favour, const std::string& level, const std::string& amount) {
		open("BeautyFavorLayer",
		     engine::Value::list({engine::Value::record({{"beautyId", xiaoqiao}, {"favorValue", favour}})}));
		wait(0.3);
		EXPECT_EQ(text("T_Text_Liking"), level);
		EXPECT_EQ(text("T_Text_Number"), amount);
		press("EnchantressUI_Liking/T_Btn_Cancel");
	};
	shows(1000, "冷淡", "1000/1000");
	// 1000 still belongs to the first level and 1001 begins the second. Above the last limit the
	// amount is shown as it is, not cut to 21000.
	shows(1001, "一般", "1001/3000");
	shows(30000, "恩爱", "30000/21000");
}

namespace {

class BeautyRooms : public BeautyScreens {
protected:
	void enter(const std::string& account)
	{
		visit(account);
		for (packed::SlimRoom& room : player->beauty_slimHouse) {
			// Keeps the number and whether the room is open. Everything else falls back to its
			// default, so no beauties or finished work of the account remain.
			room = {.id = room.id, .opened = room.opened};
		}
		wait(0.3);
		press("T_Btn_Reward");
	}
	// Puts so many more idle beauties into the open room.
	void seat(int count)
	{
		press("T_Btn_Add_Enchantress_1");
		const auto& cells = control("T_HeroList_Container").children();
		for (std::size_t cell = 0; cell < cells.size() && count > 0; ++cell) {
			// Cells of beauties who can't be chosen are disabled and skipped. If fewer than count
			// are idle, fewer are seated without a failure here.
			if (dynamic_cast<engine::Widget&>(*cells[cell]).isEnabled()) {
				tapAt(cells[cell]->toWorld() * engine::Point{42, 42});
				--count;
			}
		}
		// Deliberately tapped twice in a row, which must not open the time dialog twice.
		tap("Panel_Animation/T_Btn_Commit");
		press("Panel_Animation/T_Btn_Commit");
	}
	void commit() { press("EnchantressUI_TimeChoose/T_Btn_Commit"); }
	packed::SlimRoom& room(int id) { return *player->beauty_slimHouse[id]; }
};

} // namespace

TEST_F(BeautyRooms, EarnAlsoWhileThePlayerIsAway)
{
	enter("lv60");
	player->vip = 5;
	wait(2);
	const int heroSoul = player->heroSoul;
	const int coin = player->coin;
	const int money = player->money;
	for (int id = 1; id <= 4; ++id) {
		SCOPED_TRACE(id);
		EXPECT_TRUE(dots::beautyRooms());
		// The first room is already open when the layer appears.
		if (id > 1) {
			press("T_Btn_" + std::to_string(id));
		}
		seat(3);
		press("T_Btn_Time_3");
		commit();
		EXPECT_FALSE(exists("EnchantressUI_TimeChoose")) << "two quick taps open one dialog";
		EXPECT_TRUE(shown("T_Value_Time"));
		EXPECT_EQ(room(id).em_beautySlimTime, 10);
	}
	EXPECT_FALSE(dots::beautyRooms()) << "nothing is left to do";
	// A beauty who is busy in one room can't be chosen for the next.
	EXPECT_NE(room(1).beauties, room(2).beauties);
	EXPECT_EQ(server.asked("startSlim"), 4);

	server.disconnectClients();
	// The third choice of time is ten hours, so all four rooms finish while nobody is connected.
	server.setAhead(10 * 3600);
	wait(5);
	goOn("lv60");
	open("BeautyMainLayer");
	wait(0.5);
	EXPECT_TRUE(dots::beautyRooms());
	press("BeautyMainLayer/T_Btn_Reward");
	for (int id = 1; id <= 4; ++id) {
		SCOPED_TRACE(id);
		press("T_Btn_" + std::to_string(id));
		// Two quick taps must collect once, which the four requests for four rooms confirm below.
		tap("Btn_Receive");
		press("Btn_Receive");
		EXPECT_EQ(room(id).em_properties, 0);
		EXPECT_TRUE(shown("T_Btn_Add_Enchantress_1"));
	}
	EXPECT_EQ(server.asked("updateSlimTime"), 4);
	EXPECT_GT(player->heroSoul, heroSoul) << "the first room brings hero soul, as the dialog suggests";
	EXPECT_GT(player->coin, coin);
	// Each of the four rooms brings at least 15 yuanbao. The exact sum isn't fixed.
	EXPECT_GE(player->money, money + 4 * 15);
	expectSameRecords();
}

TEST_F(BeautyRooms, CountDownWhileTheyAreWatched)
{
	enter("lv30");
	EXPECT_EQ(text("T_Text_State_3"), "等级35解锁");
	press("T_Btn_3");
	EXPECT_EQ(text("Condition"), "等级35解锁");
	EXPECT_FALSE(shown("Panel_EnchanceChoose"));
	press("T_Btn_1");
	// Nobody is chosen.
	seat(0);
	EXPECT_FALSE(shown("Panel_Animation"));
	EXPECT_FALSE(exists("EnchantressUI_TimeChoose"));

	// The lowest quality earns the room's output once an hour, the next one half as much more.
	seat(1);
	press("Item_1");
	EXPECT_EQ(text("T_ValueOutput"), "300");
	EXPECT_EQ(text("EnchantressUI_TimeChoose/T_Value_RMB"), "1～3");
	// Makes a hidden choice reachable by hand. It yields nothing and can't be committed, so the
	// dialog stays open for the next choice.
	control("T_Btn_Time_4").setVisible(true);
	press("T_Btn_Time_4");
	EXPECT_EQ(text("T_ValueOutput"), "0");
	commit();
	EXPECT_EQ(toast(), "未设置时间");
	press("T_Btn_Time_1");
	commit();
	EXPECT_EQ(room(1).beauties[0], xiaoqiao);
	EXPECT_FALSE(shown("T_Btn_Add_Enchantress_2"));
	// 1790 seconds are 29 minutes and 50 seconds. A little more than half of the hour has passed
	// then, so 150 of the 300 coins are shown.
	room(1).end = server.now() + 1790;
	wait(1.5);
	EXPECT_EQ(text("T_Value_Money"), "150");
	EXPECT_EQ(text("T_Value_Time").substr(0, 5), "0:29:");
	EXPECT_FALSE(shown("Btn_Receive"));
	room(1).end = server.now() + 2;
	wait(4);
	EXPECT_TRUE(shown("Btn_Receive"));
	EXPECT_EQ(text("T_Value_Money"), "300");
	const int coin = player->coin;
	// The refused request must leave the button and the earnings in place for another try.
	server.refuse("updateSlimTime", EMError::FAILED);
	press("Btn_Receive");
	EXPECT_TRUE(shown("Btn_Receive"));
	server.startActivity(engine::Value::record({{"id", 1}, {"em_activity", EMActivity::SLIM_BEAUTY_DOUBLE_REWARD}}));
	press("Btn_Receive");
	// The activity begins after the work is done but still doubles the 300, because it counts when
	// the player collects.
	EXPECT_EQ(player->coin, coin + 600);
}

TEST_F(BeautyRooms, OpenWithTheLordsLevel)
{
	enter("lv34");
	player->vip = 2;
	wait(2);
	press("T_Btn_3");
	EXPECT_TRUE(shown("Panel_Lock"));
	// The level rises while the locked room is on the screen, and the room must open without the
	// layer being opened again.
	player->level = 35;
	wait(2);
	EXPECT_FALSE(shown("Panel_Lock"));
	EXPECT_TRUE(shown("T_Btn_Add_Enchantress_1"));
}

TEST_F(BeautyRooms, PayAsMuchYuanbaoAsTheyHaveShown)
{
	enter("lv30");
	seat(1);
	press("Item_2");
	press("T_Btn_Time_3");
	EXPECT_EQ(text("T_ValueOutput"), "20～60");
	EXPECT_FALSE(shown("EnchantressUI_TimeChoose/T_Value_RMB")) << "one range for all yuanbao";
	commit();
	room(1).end = server.now();
	wait(2);
	// The range stays on the screen after the work has ended. The amount is known when the player
	// collects, and it has to lie within the range.
	EXPECT_EQ(text("T_Value_Money"), "20～60");
	const int money = player->money;
	press("Btn_Receive");
	EXPECT_GE(player->money, money + 20);
	EXPECT_LE(player->money, money + 60);
}
