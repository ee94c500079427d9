#include "kq/interact/InteractUser.h"
#include "tests/Play.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleEMError.h"

TEST_F(Play, MailsAreAcceptedOneByOneAndAllTogether)
{
	play("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	const int money = player.money;
	ASSERT_EQ(player.mails.size(), 3u);
	open("RewardMainLayer");
	wait(0.5);
	EXPECT_EQ(InteractUser::getInstance().user->RewardCount, 3);
	tap("T_Btn_Reward");
	wait(0.5);
	EXPECT_EQ(player.mails.size(), 2u);
	EXPECT_TRUE(exists("Explore_ItemUnit") || exists("T_Text_GainDetail"));
	tap("T_Btn_RewardAll");
	wait(0.5);
	EXPECT_TRUE(player.mails.empty());
	EXPECT_GT(player.money, money);
	EXPECT_FALSE(exists("T_Btn_Reward"));
	EXPECT_EQ(InteractUser::getInstance().user->RewardCount, 0);
	tap("T_Btn_Close");
	wait(0.3);
	EXPECT_FALSE(exists("RewardMainLayer"));
}

TEST_F(Play, MailsWaitWhileTheBagIsFull)
{
	play("lv60-busy");
	practice::Player& player = server.player("lv60-busy");
	player.mails = {{.id = 1, .goods = {{.em_properties = EMProperties::PROP, .id = 89, .count = 1}}}};
	for (auto& slot : player.items) {
		slot = {{.em_properties = EMProperties::PROP, .id = 1, .count = 1}};
	}
	open("RewardMainLayer");
	wait(0.5);
	tap("T_Btn_Reward");
	wait(0.2);
	EXPECT_EQ(toast(), LocaleEMError::label(EMError::ITEM_PACKAGE_FULL));
	EXPECT_EQ(player.mails.size(), 1u);
}
