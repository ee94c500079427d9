/*
 * Raises a hero's level and quality on his page and compares the client's hero with the server's.
 * `hero()` gives the client's version, while `player->heroes[1]` is the server's record. The tests
 * control when replies and pushes arrive, because double taps and early pushes are where the two
 * can part. `visit` comes first in each test, and `openBreakthrough` needs the page it opens.
 */
#include "kq/dm/HeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/rules/Quality.h"
#include "tests/Play.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Hero.h"
#include "vtk/pub/PubCreatureType.h"

namespace {

class HeroGrowth : public Play {
protected:
	// Opens the first hero's page. He has a long way to the lord's level.
	void visit()
	{
		play("lv60");
		player = &server.player("lv60");
		packed::Hero& hero = *player->heroes[1];
		hero.exp = 0;
		// The hero has a second record among those in use, which must agree with the first.
		player->usedHeroes[1]->exp = 0;
		player->coin = player->heroSoul = 10000000;
		wait(0.3);
		open("HeroesLayer");
		wait(1);
		// Takes the client's own hero, found by id. The wait above lets the reset experience
		// arrive first.
		open("HeroDetailLayer", InteractUser::getInstance().getLevelHeroDMById(hero.id));
		wait(0.5);
	}

	void openBreakthrough()
	{
		tap("T_Btn_BreakThrough");
		const int type = hero()->heroDM->em_creaturetype;
		// Gives the exact number of items that the breakthrough needs and takes nothing for them.
		player->trade({}, {{.em_properties = EMProperties::PROP,
		                    .id = static_cast<int>(PubCreatureType::break_prop_id(type)),
		                    .count = static_cast<int>(hero()->needBreakThroughProp)}});
		wait(0.3);
	}

	HeroPtr hero() const { return InteractUser::getInstance().getLevelHeroDMById(player->heroes[1]->id); }

	practice::Player* player = nullptr;
};

} // namespace

TEST_F(HeroGrowth, RaisesTheLevelUpToTheLords)
{
	visit();
	const double fightValue = RoleProp::getRoleProperties().fightValue;
	EXPECT_EQ(hero()->level, 1);
	// Holds the replies back, so that the second tap falls into the time when the first is still
	// open.
	server.setSilent(true);
	tap("T_Btn_SkillUpReq");
	tapAtOnce("T_Btn_SkillUpReq");
	server.setSilent(false);
	wait(0.5);
	EXPECT_EQ(hero()->level, 2) << "the second tap came before the reply";
	EXPECT_GT(RoleProp::getRoleProperties().fightValue, fightValue);

	tap("T_Btn_SkillUpAuto");
	wait(0.5);
	// The lower of the lord's level, 60, and the limit of the hero's quality.
	const int highest = std::min(60, hero()->maxLevel);
	EXPECT_EQ(hero()->level, highest);
	EXPECT_EQ(text("T_Value_Skill_Level"), std::to_string(highest) + "/" + std::to_string(highest));
	EXPECT_EQ(InteractUser::getInstance().record().heroes, pack(player->heroes));
	EXPECT_EQ(shown("Text_BreakThrough"), hero()->level == hero()->maxLevel);
	const int asked = server.asked("upgradeHeroByHeroSoul");
	tap("T_Btn_SkillUpReq");
	// At the top a further tap sends no request.
	EXPECT_EQ(server.asked("upgradeHeroByHeroSoul"), asked);
}

TEST_F(HeroGrowth, BreaksThroughToAHigherQuality)
{
	visit();
	const int quality = hero()->qualityLevel;
	const double lucky = hero()->properties.lucky;
	openBreakthrough();
	server.setSilent(true);
	tap("T_Btn_BreakThroughReq_1");
	// The hero's new record arrives some frames before the reply.
	packed::Hero raised = *player->heroes[1];
	// Falls back to the present quality if there is no higher one.
	raised.em_heroQuality = Utils::getHeroQualityNext(quality).value_or(quality);
	server.push("pushUpdateHeroByPackIndex", {1, pack(std::vector{raised})});
	wait(0.2);
	server.setSilent(false);
	wait(1);
	EXPECT_EQ(player->heroes[1]->em_heroQuality, raised.em_heroQuality);
	EXPECT_GT(hero()->properties.lucky, lucky);
	ASSERT_TRUE(exists("HeroesUI_BreackthroughSuccessUI"));
	EXPECT_TRUE(shown("T_Panel_DamageChange"));
}

// The server may take him away at the same moment.
TEST_F(HeroGrowth, CelebratesOnlyHeroesWhoAreStillThere)
{
	constexpr int unknown = 9999;
	visit();
	openBreakthrough();
	// Changes the hero's id at the moment the server answers, so the celebration finds nobody
	// under the old one.
	server.onAnswer = [this](const Message&, const engine::Value&) { player->heroes[1]->id = unknown; };
	tap("T_Btn_BreakThroughReq_1");
	wait(1);
	EXPECT_FALSE(exists("HeroesUI_BreackthroughSuccessUI"));
}
