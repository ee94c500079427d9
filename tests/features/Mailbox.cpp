/*
 * Plays a game client against a practice server and checks how reward mails are listed, accepted,
 * kept back and dropped. The tests sign in with play(), take a reference to the server's own
 * player and change its mails and bag there, then open RewardMainLayer and tap. What follows is
 * compared on both sides: the server's mails, coin and slots, and the rows, toasts and RewardCount
 * of the client. The waits after a tap give the answer and the animations time to arrive, so a
 * check must not move ahead of its wait.
 */
#include "kq/interact/InteractUser.h"
#include "practice/RewardMail.h"
#include "tests/Play.h"
#include "vtk/client/Message.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Slot.h"

#include "engine/Clock.h"
#include "engine/Lists.h"

#include <algorithm>

TEST_F(Play, MailsAreAcceptedOneByOneAndAllTogether)
{
	play("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	const int money = player.money;
	// The counts below start from the five mails of this stored player, so the test stops if there
	// are more or fewer.
	ASSERT_EQ(player.mails.size(), 5u);
	open("RewardMainLayer");
	wait(0.5);
	EXPECT_EQ(InteractUser::getInstance().user->RewardCount, 5);
	tap("T_Btn_Reward");
	wait(0.5);
	EXPECT_EQ(player.mails.size(), 4u);
	// The gain may be shown in either of two ways, depending on what the first mail holds.
	EXPECT_TRUE(exists("Explore_ItemUnit") || exists("T_Text_GainDetail"));
	tap("T_Btn_RewardAll");
	wait(0.5);
	EXPECT_TRUE(player.mails.empty());
	EXPECT_GT(player.money, money);
	EXPECT_FALSE(exists("T_Btn_Reward"));
	EXPECT_TRUE(shown("RewardMainLayer/Text_Nothing"));
	EXPECT_EQ(InteractUser::getInstance().user->RewardCount, 0);
	tap("T_Btn_Close");
	wait(0.3);
	EXPECT_FALSE(exists("RewardMainLayer"));
}

TEST_F(Play, MailsArriveInTheOpenMailboxAndLeaveItsListInPlace)
{
	play("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	const practice::Goods coins{{.em_properties = EMProperties::COIN, .count = 1000}};
	// Looks the list up at each call, so the count is that of the moment.
	const auto rows = [this] { return control("T_ItemList").children().size(); };
	player.mails = {{.id = 1, .goods = coins}};
	open("RewardMainLayer");
	wait(0.5);
	EXPECT_EQ(rows(), 1);
	// With the mail that is already listed this makes 1 + 19 = 20.
	for (int i = 0; i < 19; ++i) {
		practice::sendReward(player, EMReward::LOGIN, coins);
	}
	wait(1);
	EXPECT_EQ(rows(), 20);
	EXPECT_EQ(InteractUser::getInstance().user->RewardCount, 20);

	auto& list = dynamic_cast<engine::ListView&>(control("T_ItemList"));
	list.scrollToPercent(50);
	const engine::Point passed = list.passed();
	// A mail comes at the same moment.
	server.onAnswer = [&](const Message& request, const auto&) {
		if (request.name == "acceptReward") {
			practice::sendReward(player, EMReward::LOGIN, coins);
		}
	};
	// Halfway down the list, the first children may lie outside its visible part, where a tap
	// would miss the button. So the rows are compared with the list's own y, and the first one
	// beyond it is tapped.
	for (const engine::NodePtr& row : list.children()) {
		if (row->worldBounds().y > list.worldBounds().y) {
			tapAt(engine::control(*row, "T_Btn_Reward").worldBounds().centre());
			// A second tap would accept another mail and spoil the counts.
			break;
		}
	}
	wait(0.5);
	// One mail is taken and the hook sends another: 20 - 1 + 1 = 20.
	EXPECT_EQ(player.mails.size(), 20);
	EXPECT_EQ(rows(), 20);
	EXPECT_EQ(list.passed(), passed);
	// The hook refers to local variables and must not outlive them.
	server.onAnswer = nullptr;
}

TEST_F(Play, MailsWaitWhileTheBagIsFull)
{
	play("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	player.mails = {{.id = 1, .goods = {{.em_properties = EMProperties::PROP, .id = 89, .count = 1}}}};
	// Every slot holds one prop 1, so there is neither a free slot nor a stack of prop 89 to add
	// to.
	for (auto& slot : player.items) {
		slot = {{.em_properties = EMProperties::PROP, .id = 1, .count = 1}};
	}
	open("RewardMainLayer");
	wait(0.5);
	tap("T_Btn_Reward");
	wait(0.2);
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::ITEM_PACKAGE_FULL));
	EXPECT_EQ(player.mails.size(), 1u);

	// There is room for more of what the player has.
	player.items[1]->id = 89;
	wait(0.3);
	tap("T_Btn_Reward");
	wait(0.3);
	// The one in the slot and the one from the mail are stacked.
	EXPECT_EQ(player.items[1]->count, 2);
	EXPECT_TRUE(player.mails.empty());
}

TEST_F(Play, MailsAreTakenOnceAlthoughTheBagIsNearlyFullAndTheLineBreaks)
{
	play("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	// Fills the bag and then empties its last slot, so that exactly one of the two helmets fits.
	for (auto& slot : player.items) {
		slot = {{.em_properties = EMProperties::PROP, .id = 1, .count = 1}};
	}
	*player.items[player.items.size()] = {};
	const practice::Goods coins{{.em_properties = EMProperties::COIN, .count = 1000}};
	const practice::Goods helmet{{.em_properties = EMProperties::EQUIP, .id = 15, .quality = 3}};
	player.mails = {
	    {.id = 1, .goods = coins}, {.id = 2, .goods = helmet}, {.id = 3, .goods = helmet}, {.id = 4, .goods = coins}};
	const int coin = player.coin;
	open("RewardMainLayer");
	wait(0.5);

	// The server takes mail 1 and pays 1000, but the client doesn't hear of it. After the new
	// connection it must list the three others.
	loseAnswerTo("acceptReward");
	tap("T_Btn_Reward");
	wait(0.2);
	EXPECT_EQ(player.coin, coin + 1000);
	goOn("lv60-busy");
	wait(1);
	EXPECT_EQ(control("T_ItemList").children().size(), 3);

	// Only the first messages of the answer arrive.
	server.onAnswer = [this](const auto&, const auto&) { server.disconnectClients(60); };
	tap("T_Btn_RewardAll");
	wait(0.2);
	// Left in place, the hook would break the next connection as well.
	server.onAnswer = nullptr;
	goOn("lv60-busy");
	wait(1);
	// Mail 4 brings the second 1000, although helmet 3 before it had to stay.
	EXPECT_EQ(player.coin, coin + 2000);
	ASSERT_EQ(player.mails.size(), 1);
	EXPECT_EQ(player.mails[0].id, 3) << "there is no room for the second helmet";
	EXPECT_EQ(control("T_ItemList").children().size(), 1);
	EXPECT_EQ(InteractUser::getInstance().user->RewardCount, 1);
}

TEST_F(Play, MailsThatFindNoRoomStayWhenTheOthersAreTaken)
{
	play("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	for (auto& slot : player.items) {
		slot = {{.em_properties = EMProperties::PROP, .id = 1, .count = 1}};
	}
	player.mails = {{.id = 1, .goods = {{.em_properties = EMProperties::EQUIP, .id = 15, .quality = 3}}},
	                {.id = 2, .goods = {{.em_properties = EMProperties::COIN, .count = 77}}}};
	open("RewardMainLayer");
	wait(0.5);
	tap("T_Btn_RewardAll");
	wait(0.3);
	// Both are told: that the helmet found no room, and what the other mail gave.
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::PACK_FULL));
	EXPECT_EQ(text("T_Text_GainDetail"), "铜币 x 77");
	EXPECT_EQ(control("T_ItemList").children().size(), 1);
}

TEST_F(Play, MailsExpireAfterTwoWeeks)
{
	play("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	player.mails = {{.id = 1, .em_reward = EMReward::COMPENSATION}};
	// The days add up over the calls, as the clock is not set back. The extra minute carries it
	// safely past a full day: after 0 and 3 days, 3 days and 2 minutes are gone, and of 14 days 10
	// whole ones are left.
	const auto timeLeftAfter = [this](int days) {
		engine::deviceClock().advance(days * 24 * 60 * 60 + 60);
		wait(0.2);
		open("RewardMainLayer");
		wait(0.5);
		return text("T_ItemTime");
	};
	timeLeftAfter(0);
	EXPECT_EQ(timeLeftAfter(3), LocaleGlobal::left_day(10));
	timeLeftAfter(11);
	// Now 0 + 3 + 11 = 14 days and some minutes have passed. Other kinds of mail may have come
	// meanwhile, so only this kind is counted.
	EXPECT_EQ(std::ranges::count(player.mails, EMReward::COMPENSATION, &practice::Mail::em_reward), 0);
}
