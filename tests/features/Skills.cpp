/*
 * Learns and raises skills through their page and checks the cost, the limits, the marks and the
 * messages about what is missing. visit() gives the lord an exact level, purse and number of
 * books, so every refusal has a known cause. The tests then read the levels from the server's
 * record and the rest from the page. One test asks the server directly for an advance that the
 * page doesn't offer.
 */
#include "kq/dm/LevelSkillDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/reddots/Dots.h"
#include "tests/PlainClient.h"
#include "tests/Play.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMSkill.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/Slot.h"

namespace {

// Marks an advance that hasn't been learned. Learning sets it to 0, and raising counts up from
// there, so 0 is not the empty state.
constexpr int unlearned = 100;

class Skills : public Play {
protected:
	void visit(int level, int coin, int books)
	{
		play("lv10");
		player = &server.player("lv10");
		player->level = level;
		player->exp = 0;
		player->coin = coin;
		player->skills = {};
		player->skills.resize(4, {{unlearned, unlearned, unlearned, unlearned, unlearned}});
		// The bag is emptied first, so that the books given below are all he has.
		for (packed::Slot& slot : player->items) {
			slot = {};
		}
		player->trade({}, {{.em_properties = EMProperties::PROP, .id = EMProp::CHUJI_SKILLBOOK, .count = books}});
		wait(0.2);
		open("RoleSkillLayer");
	}

	// The first advance of a skill.
	int& level(int em_skill) { return player->skills[em_skill]->levels.front(); }
	int books() const { return InteractUser::getInstance().getPropCount(EMProp::CHUJI_SKILLBOOK); }

	void study()
	{
		tap("T_BtnStudy");
		wait(0.3);
	}

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(Skills, AreLearnedAndRaisedToTheirLimit)
{
	// Learning and eight raises make nine requests, which must use up exactly 22500 coins and 45
	// books. At level 20 the skill ends at 8.
	visit(20, 22500, 45);
	const double fightValue = RoleProp::getRoleProperties().fightValue;
	EXPECT_TRUE(dots::skills());
	tap("T_Btn_Study_1_1");
	wait(0.3);
	EXPECT_EQ(text("T_ValueSkillLV"), "0");
	EXPECT_EQ(text("T_BtnStudy"), "学习");
	study();
	EXPECT_EQ(level(EMSkill::SKILL1), 0);
	EXPECT_EQ(text("T_Text_Lv_1_1"), "");
	EXPECT_EQ(text("T_BtnStudy"), "升级");
	study();
	EXPECT_EQ(text("T_Text_Lv_1_1"), "Lv.1");
	EXPECT_EQ(text("T_TextItemDescription"), "施展时物攻+120，下一级再+120");
	EXPECT_EQ(RoleProp::getRoleProperties().attacks.at("skill_1").attack_physics, 120);
	// The limit of 20 requests ends the loop if the button never disappears.
	while (shown("T_BtnStudy") && server.asked("upgradeSkill") < 20) {
		study();
	}
	EXPECT_EQ(level(EMSkill::SKILL1), 8);
	EXPECT_EQ(server.asked("upgradeSkill"), 9);
	EXPECT_EQ(player->coin, 0);
	EXPECT_EQ(books(), 0);
	EXPECT_EQ(text("T_Text_Lv_1_1"), "Lv.Max");
	EXPECT_EQ(text("T_ValueSkillLV"), "Max");
	EXPECT_GT(RoleProp::getRoleProperties().fightValue, fightValue);
	EXPECT_FALSE(dots::skills());
}

TEST_F(Skills, HaveNoMoreAdvancesThanTheScreenShows)
{
	PlainClient guanyu(server);
	guanyu.signIn("lv100-guanyu");
	practice::Player& strongest = server.player("lv100-guanyu");
	for (const packed::Skill& skill : strongest.skills) {
		EXPECT_NE(skill.levels[LevelSkillDM::advances - 1], unlearned);
		EXPECT_EQ(skill.levels[LevelSkillDM::advances], unlearned);
	}
	strongest.trade({}, {{.em_properties = EMProperties::PROP, .id = EMProp::SUPER_SKILLBOOK, .count = 10}});
	// Advances count from 0, so this is the first one beyond the screen. Ten books are in the bag,
	// and the server must refuse the number itself.
	EXPECT_EQ(guanyu.ask("upgradeSkill", {EMSkill::SKILL1, LevelSkillDM::advances})["em_error"], EMError::PARAM_ERROR);
}

TEST_F(Skills, ShowWhatCanBeDone)
{
	visit(10, 1000, 2);
	level(EMSkill::SKILL1) = 1;
	level(EMSkill::SKILL2) = 0;
	wait(0.2);
	// One skill for each case: raised but too dear to raise again, affordable to raise, ready to
	// learn, and locked. 1000 coins and 2 books pay for the step from 0 to 1 but not for the one
	// from 1 to 2.
	const struct {
		const char* skill;
		const char* level;
		const char* unlock;
		const char* label;
		bool isMarked;
	} cells[] = {{"_1_1", "Lv.1", "", "升级", false}, // The next level costs more.
	             {"_2_1", "", "", "升级", true},
	             {"_3_1", "", "", "学习", true},
	             {"_4_1", "", "13级解锁", "", false}};
	for (const auto& [skill, level, unlock, label, isMarked] : cells) {
		const std::string cell(skill);
		EXPECT_EQ(text("T_Text_Lv" + cell), level) << cell;
		EXPECT_EQ(text("T_Unlock_Lv" + cell), unlock) << cell;
		// A hidden label counts as empty, whatever text it still holds.
		EXPECT_EQ(shown("T_Text_Study" + cell) ? text("T_Text_Study" + cell) : "", label) << cell;
		EXPECT_EQ(shown("Icon_SignSkill" + cell), isMarked) << cell;
		EXPECT_EQ(shown("T_Btn_Study" + cell), isMarked) << cell;
	}
	tap("T_Btn_Skill_4_1");
	EXPECT_FALSE(exists("SkillDetialLayer"));
}

TEST_F(Skills, TellWhatIsMissing)
{
	// Learning costs 500 coins, so 499 are one short. He has no books either, but the message
	// names the coins first.
	visit(2, 499, 0);
	// Lets him buy the missing books later on.
	player->money = 1000;
	tap("T_Btn_Skill_1_1");
	wait(0.3);
	study();
	EXPECT_EQ(text("T_Text_AttentionInfo"), "铜币不足（缺少数量：1）");
	tap("T_Btn_Commit");
	wait(0.3);

	// The missing books can be bought, and then the skill is learned.
	player->coin = 1500;
	wait(0.2);
	study();
	tap("T_Btn_Commit_2");
	wait(0.5);
	EXPECT_EQ(level(EMSkill::SKILL1), 0);

	// Books and coins suffice now, so his level is the one thing missing. The refusal costs
	// nothing: 1500 less the 500 for learning are still 1000.
	player->trade({}, {{.em_properties = EMProperties::PROP, .id = EMProp::CHUJI_SKILLBOOK, .count = 10}});
	wait(0.2);
	study();
	EXPECT_EQ(toast(), "等级不足");
	EXPECT_EQ(player->coin, 1000);

	// Without books the answer must stay the same, so the level has to be checked before the
	// books.
	std::ranges::fill(player->items, packed::Slot());
	wait(1);
	study();
	EXPECT_EQ(toast(), "等级不足");
	EXPECT_FALSE(exists("ItemUnEnough")) << "sells books that he can't use yet";
}
