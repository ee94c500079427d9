/*
 * Checks the numbers derived from hero records: level and remaining experience, upgrade costs,
 * attack and the value of a team. Most tests write packed records straight into the user and then
 * ask the player, whose getters join them with design rows. The attack test builds its hero from a
 * changed copy of a row instead, without the player.
 */
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/rules/Levels.h"
#include "kq/vo/LineUp.h"
#include "tests/player/Player.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMPropType.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"

using packed::Hero;

namespace {

class Heroes : public PlayerTest {
protected:
	Heroes() : PlayerTest({"creature"}) {}

	// Replaces the three lists together, so a list that the caller leaves out becomes empty.
	void set(std::vector<Hero> heroes, std::vector<Hero> team = {}, std::vector<packed::HeroId> partners = {})
	{
		player.user->heroes = pack(heroes);
		player.user->usedHeroes = pack(team);
		player.user->affiliateHeros = pack(partners);
	}
};

constexpr int known = 101;
constexpr int other = 102;
constexpr int third = 103;
constexpr int unknown = 30000;

} // namespace

TEST_F(Heroes, LevelsFollowFromTheExperience)
{
	// Level 1 takes 101 experience and level 2 takes 106 more: 206 leaves a rest of 105, and 207
	// starts level 3. Levels stop at 100, where the rest isn't compared.
	const std::tuple<double, int, double> cases[] = {{0, 1, 0},     {100, 1, 100}, {101, 2, 0},
	                                                 {206, 2, 105}, {207, 3, 0},   {1e12, 100, 0}};
	for (const auto& [exp, level, rest] : cases) {
		EXPECT_EQ(Utils::getHeroLevelByExp(exp, EMHeroQuality::GREEN), level) << exp;
		if (level < 100) {
			EXPECT_EQ(Utils::getHeroCurExp(exp, level), rest) << exp;
		}
	}
	EXPECT_EQ(Utils::getHeroLevelByExp(1000, 0), 1);
	for (const auto& [exp, level, rest] : {std::tuple(49, 1, 49), {50, 2, 0}, {149, 2, 99}, {150, 3, 0}}) {
		EXPECT_EQ(Utils::getCimeliaLevelByExp(exp), level) << exp;
		EXPECT_EQ(Utils::getCimeliaCurExp(exp, level), rest) << exp;
	}
	EXPECT_EQ(Utils::getGuildLevel(7999).level, 1);
	EXPECT_EQ(Utils::getGuildLevel(8000 + 24000 + 5).level, 3);
	EXPECT_EQ(Utils::getGuildLevel(8000 + 24000 + 5).exp, 5);
}

TEST_F(Heroes, AreFoundByNumberAndId)
{
	set({{.id = known, .exp = 150, .em_heroQuality = EMHeroQuality::GREEN, .owned = 1},
	     {.id = unknown, .owned = 1},
	     {.id = other, .fragments = 5}});
	// The hero without a design row is left out, and the one with fragments only is listed apart,
	// under its place in the pack counted from 1.
	const auto& [owned, fragments] = player.getAllLevelHeroDMs();
	ASSERT_EQ(owned.size(), 1);
	EXPECT_EQ(fragments.at(3)->fragment, 5);
	EXPECT_EQ(player.getLevelHeroDMById(other), nullptr);
	const HeroPtr hero = player.getLevelHeroDMById(known);
	EXPECT_EQ(hero->level, 2);
	EXPECT_EQ(hero->UpgradeNeedSoul, 57);
	EXPECT_EQ(hero->UpgradeNeedCoin, 21);
	EXPECT_EQ(hero->maxLevel, 20);

	player.pushUpdateHeroByPackIndex(3,
	                                 engine::Bytes{packed::write(Hero{.id = other, .em_heroQuality = 1, .owned = 1})});
	EXPECT_EQ(player.getLevelHeroDMById(other)->heroIndex, 3);
	EXPECT_TRUE(player.getAllLevelHeroDMs().fragments.empty());
}

TEST_F(Heroes, AttackWithTheirOwnKindOfAttack)
{
	HeroDM row(*PubModel::getInstance().getHero(known));
	row.attack_physics = 1;
	row.attack_magic = 0;
	row.attack_magic_buff = row.attack_physics_buff = row.defence_magic_buff = row.hp_buff = 0;
	row.defence_physics_buff = 10;
	// The copied row still points to the same info as the design data, so the info is copied too
	// before its advance is cleared. Otherwise later tests would see the change.
	row.info = std::make_shared<HeroInfoDM>(*row.info);
	row.info->advance = nullptr;
	const double exp = 35000;
	const LevelHeroDM hero(
	    std::make_shared<HeroDM>(row), 0,
	    {.id = known, .exp = static_cast<int>(exp), .em_heroQuality = EMHeroQuality::PURPLE, .owned = 1});
	EXPECT_EQ(hero.properties.attack_physics, 400 + 100 * hero.level * 0.4);
	EXPECT_EQ(hero.properties.attack_magic, 0);
	EXPECT_EQ(hero.getHeroBuff().em_propType, EMPropType::DEFENCE_PHYSICS_BUFF);
	// The buff starts at 10 and grows by 4 with each level above the first: 14 at level 2, 18 at
	// level 3.
	EXPECT_EQ(hero.getHeroBuff().value, std::floor(10 + 10 * (hero.level - 1) * 0.4));
}

TEST_F(Heroes, TheTeamStandsFirstAndPartnersAddToItsValue)
{
	set({{.id = known, .em_heroQuality = EMHeroQuality::BLUE, .owned = 1},
	     {.id = other, .em_heroQuality = EMHeroQuality::ORANGE, .owned = 1},
	     {.id = third, .em_heroQuality = EMHeroQuality::WHITE, .owned = 1}},
	    {{.id = third}, {.id = known}}, {{0}, {0}, {0}, {0}, {other}});
	const LineUp& team = player.getLineUp();
	// Partners come as one flat list with three to a place: index 4 is 1 * 3 + 1, the second
	// partner of the second place.
	EXPECT_EQ(team.places[1].partners[1]->id, other);
	EXPECT_EQ(team.heroes().size(), 3);
	EXPECT_TRUE(team.contains(other));
	// The hero alone is worth 162 + 2160 = 2322, and the partner raises that by the factor 1.2064.
	const double own = std::floor(1 * 0.3 * 540 + 2160);
	EXPECT_DOUBLE_EQ(LineUp::fightValue(team.places[1]), own * (1 + 0.008 * 1 * 0.8 + 0.2));
	EXPECT_EQ(LineUp::fightValue(team.places[2]), 0);
	std::vector<int> ids;
	for (const HeroPtr& hero : player.getHeroesByorder().owned) {
		ids.push_back(hero->id);
	}
	EXPECT_EQ(ids.size(), 3);
	EXPECT_EQ(ids.back(), other) << "the partner comes after the main heroes of the same class";
}
