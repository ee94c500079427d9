/*
 * Checks what the player sees when the lord grows stronger: the floating rise of the fight value,
 * the level-up animation and the open property panel. Most changes are made to the practice
 * server's player, and a short wait() lets them reach the client. Expected rises are worked out
 * from the client's own values before and after, not from fixed numbers.
 */
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/scene/SceneManager.h"
#include "tests/Play.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/StarSpirit.h"

#include "engine/Text.h"

namespace {

class Celebrations : public Play {
protected:
	double fightValue() { return RoleProp::getRoleProperties().fightValue; }
	// Reads the present value, so it must be called after the change has arrived: from 100 to 130
	// it gives "+30".
	std::string since(double before) { return "+" + engine::numberText(fightValue() - before); }
	// What floats above the scene, or "".
	std::string floating() { return exists("Panel_All/textfight") ? text("Panel_All/textfight") : ""; }
};

} // namespace

TEST_F(Celebrations, ARisingFightValueFloatsOverTheScene)
{
	play("lv60");
	EXPECT_EQ(floating(), "") << "the first value is no rise";
	practice::Player& player = server.player("lv60");
	const double before = fightValue();
	// Two changes at once must appear as one rise, the sum of both.
	player.usedEquips[1]->level += 1;
	player.usedEquips[2]->level += 1;
	wait(0.2);
	const double after = fightValue();
	EXPECT_GT(after, before);
	EXPECT_EQ(floating(), since(before));
	player.usedEquips[1]->level += 1;
	wait(0.2);
	EXPECT_EQ(floating(), since(after)) << "the newer rise takes the place of the older one";
	wait(2);
	EXPECT_EQ(floating(), "");

	// Takes back both steps of this piece. A falling value shows nothing.
	player.usedEquips[1]->level -= 2;
	wait(0.2);
	EXPECT_EQ(floating(), "");

	InteractUser::getInstance().pushUpdateStarSpirit(pack(std::vector<packed::StarSpirit>{{.id = 1, .level = 10}}));
	SceneManager::relpaceScene("SceneOfTests");
	wait(1);
	EXPECT_EQ(floating(), "") << "the scene is leaving";
}

TEST_F(Celebrations, TheFightValueRisesAfterTheLevelUpAnimation)
{
	play("lv60");
	practice::Player& player = server.player("lv60");
	const double before = fightValue();
	player.level += 1;
	// The animation is still running and holds the number back. It appears once the animation has
	// gone, still counted from the value before the level-up.
	wait(0.5);
	EXPECT_TRUE(exists("RoleLevelUp"));
	EXPECT_EQ(floating(), "");
	wait(2);
	EXPECT_FALSE(exists("RoleLevelUp"));
	EXPECT_EQ(floating(), since(before));

	// A level that is reached elsewhere is celebrated in the city.
	SceneManager::relpaceScene("SceneOfTests");
	wait(1);
	player.level += 1;
	wait(1);
	EXPECT_FALSE(exists("RoleLevelUp"));
	SceneManager::relpaceScene("SceneMain");
	waitFor("RoleLevelUp");
	// Leaves while the animation runs. The level must then count as celebrated, and the rise must
	// not follow into the next scene.
	SceneManager::relpaceScene("SceneOfTests");
	wait(1);
	EXPECT_FALSE(InteractUser::getInstance().isRoleLevelUp);
	EXPECT_EQ(floating(), "");
}

TEST_F(Celebrations, ThePropertyPanelFollowsTheLord)
{
	play("lv1");
	open("RolePropertyLayer");
	const auto shown = [this](const char* label) { return std::stod(text(label)); };
	const double hp = shown("T_lbHP");
	// The label shows whole numbers, rounded down.
	EXPECT_EQ(hp, std::floor(RoleProp::getRoleProperties().hp));
	// The panel stays open, so it has to take over the new value by itself.
	server.player("lv1").starSpirits = {{.id = 1, .level = 3}};
	wait(0.2);
	EXPECT_GT(shown("T_lbHP"), hp);
	EXPECT_EQ(text("T_lbVertigo"), "0%");
}
