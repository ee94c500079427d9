#include "kq/component/hero/ShowPlayer.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMEquip.h"

#include "engine/Director.h"

namespace {

class Ranks : public Play {
protected:
	void openDetails(int user_id)
	{
		showPlayer(*engine::director().runningScene(), user_id);
		wait(0.5);
	}
};

} // namespace

TEST_F(Ranks, ShowWhatAnotherPlayerWears)
{
	play("lv60");
	PlainClient guanyu(server);
	guanyu.signIn("lv40-guanyu");
	practice::Player& other = server.player("lv40-guanyu");
	other.usedEquips.resize(0);
	other.usedEquips.resize(5);
	*other.usedEquips[EMEquip::WU_QI_ADD_ATTACK_PHYSICS] = *server.player("lv60").usedEquips[1];
	other.usedEquips[EMEquip::WU_QI_ADD_ATTACK_PHYSICS]->level = 30;
	other.gcldCityCount = 7;

	openDetails(other.id);
	EXPECT_EQ(text("T_Text_ID"), other.name);
	EXPECT_EQ(text("T_Text_LV"), "40");
	EXPECT_EQ(text("T_Text_Power"), std::to_string(other.fightValue()));
	EXPECT_EQ(text("T_Text_Reputation"), "中郎将");
	EXPECT_TRUE(shown("T_Text_Guild_1"));
	EXPECT_FALSE(shown("T_Text_Guild"));

	EXPECT_TRUE(shown("Panel_Props_3"));
	EXPECT_FALSE(shown("Panel_Props_4"));
	tap("Panel_Props_1");
	wait(0.5);
	EXPECT_TRUE(exists("HeroDetailLayer"));
	EXPECT_TRUE(text("HeroDetailLayer/T_Hero_Name").starts_with(text("T_Text_Name_1")));
	tap("HeroDetailLayer/T_Btn_Back");
	wait(1);

	tap("CheckBox_5");
	EXPECT_TRUE(text("T_Text_Lv_1").starts_with("Lv.30/"));
	EXPECT_FALSE(shown("Panel_Props_2")) << "he wears nothing but this weapon";
	tap("Panel_Props_1");
	wait(0.5);
	EXPECT_FALSE(shown("EquipDetail/T_BtnStrengthen"));
	tap("EquipDetail/T_Btn_Cancel");
	wait(0.5);

	// The next request shows what has changed.
	tap("RoleRankInfo/T_Btn_Cancel");
	wait(0.5);
	other.usedWears = {};
	openDetails(other.id);
	tap("CheckBox_4");
	EXPECT_TRUE(shown("Text_Nothing"));
}

TEST_F(Ranks, ShowTheBeautyWhoIsHardestToWin)
{
	play("lv60");
	practice::Player& player = server.player("lv60");
	for (packed::Beauty& beauty : player.beauty) {
		beauty.lingerTimes = 0;
	}
	openDetails(player.id);
	tap("CheckBox_2");
	EXPECT_TRUE(shown("Text_Nothing"));
	tap("RoleRankInfo/T_Btn_Cancel");
	wait(0.5);

	// Fifty lingerings raised the magic attack by 3 each, and four by 5.
	*player.beauty[1] = {.id = 1, .em_heroQuality = 41, .lingerTimes = 54, .called = 1};
	openDetails(player.id);
	tap("CheckBox_2");
	EXPECT_EQ(text("T_Text_BeautyName"), "大乔+1");
	EXPECT_EQ(text("T_Text_Grade"), "紫色");
	EXPECT_EQ(text("T_Text_1"), "+170");
}

TEST_F(Ranks, TellThatAPlayerIsUnknown)
{
	play("lv60");
	openDetails(1);
	EXPECT_EQ(toast(), "失败");
	EXPECT_FALSE(exists("RoleRankInfo"));
}
