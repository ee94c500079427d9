/*
 * Checks the collection of style heroes, the relations that they awaken, and the sums and rates
 * that follow from both. The tests write packed records to the shared user, let pushes replace
 * single entries by their position counted from 1, and read the outcome through the player's
 * getters and Utils. Only three design tables are loaded, which is enough for heroes, styles and
 * groups.
 */
#include "kq/dm/CountHeroStyleDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroStyleDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "tests/player/Player.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMPropType.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/StyleLevel.h"

using engine::Bytes;
using packed::StyleHero;

namespace {

class Styles : public PlayerTest {
protected:
	Styles() : PlayerTest({"creature", "style", "hero_style"}) {}

	// In the sample data, it has the relations 9 to 16.
	const StyleDM& hall = *PubModel::getInstance().getStyle(2);
};

constexpr int unknown = 30000;

} // namespace

TEST_F(Styles, ThePackageFollowsItsPushes)
{
	// The unknown hero is never handed out but keeps his place, so 102 has the index 3. If he were
	// dropped from the count, a later push would hit the wrong entry.
	player.user->hero_stylePackage = pack(std::vector<StyleHero>{{101, 2}, {unknown, 1}, {102, 0}});
	EXPECT_EQ(player.getCountStyleHeroDMById(102)->index, 3);
	// A hero whose count is 0 still has an entry, unlike one without a record.
	EXPECT_EQ(player.getCountStyleHeroDMById(102)->count, 0);
	EXPECT_FALSE(player.getCountStyleHeroDMById(unknown));

	player.pushUpdateHeroStylePackgeByIndex(1, Bytes{packed::write(StyleHero{103, 4})});
	EXPECT_EQ(player.getCountStyleHeroDMById(103)->count, 4);
	EXPECT_FALSE(player.getCountStyleHeroDMById(101)) << "the hero whose record was replaced is not held any more";

	// Levels are found by position: id 2 is the second entry, and id 3 lies behind the end and
	// reads as zeros.
	player.user->hero_styleLevel = pack(std::vector<packed::StyleLevel>{{5}, {6, 1, 2}});
	EXPECT_EQ(player.getStyleLevelInfoById(2).changes, 2);
	EXPECT_EQ(player.getStyleLevelInfoById(3).number, 0);
}

TEST_F(Styles, RelationsAreAwakenedByTheirHeroes)
{
	// The escapes are octal, so these are the relations 8 and 9, and only 9 belongs to the hall.
	player.user->hero_style = Bytes{"\10\11"};
	player.user->hero_stylePackage = pack(std::vector<StyleHero>{{109, 1}, {136, 1}, {107, 1}, {112, 0}});
	EXPECT_EQ(player.getRelationAwakeById(hall), 1);
	std::vector<engine::Value> order;
	for (const auto& relation : player.getSortedRelationDMs(hall.relations)) {
		order.push_back(relation->id);
	}
	EXPECT_EQ(order, (std::vector<engine::Value>{11, 10, 12, 13, 14, 15, 16, 9})) << "possible, impossible, awakened";

	// Octal 13 is 11, which takes the place of 8, so that both awakened relations, 11 and 9, now
	// belong to the hall.
	player.pushUpdateHeroStyleByIndex(1, Bytes{"\13"});
	EXPECT_EQ(player.getRelationAwakeById(hall), 2);
	using Sums = std::map<int, double>;
	// All five properties are listed, also those to which the awakened relations add nothing.
	EXPECT_EQ(Utils::getRelationAddById(hall, player.getHeroStyle()), (Sums{{EMPropType::ATTACK_MAGIC, 0},
	                                                                        {EMPropType::ATTACK_PHYSICS, 300},
	                                                                        {EMPropType::DEFENCE_MAGIC, 0},
	                                                                        {EMPropType::DEFENCE_PHYSICS, 210},
	                                                                        {EMPropType::HP, 0}}));
}

TEST_F(Styles, GroupsAtTheFirstQualityGiveTheShareOfTheirHeroes)
{
	const auto hero = std::make_shared<LevelHeroDM>(PubModel::getInstance().getHero(112), 1, packed::Hero{.id = 112});
	const HeroStyleDM& group = *PubModel::getInstance().getHeroStyle(2);
	// One hero gives a third of 100 at GREEN, a share that has no exact double. At BLUE the same
	// hero leads to 150, so the share no longer decides alone.
	EXPECT_DOUBLE_EQ(Utils::canHeroStyleQualityUp(group, EMHeroQuality::GREEN, {hero}).value, 100 / 3.0);
	EXPECT_EQ(Utils::canHeroStyleQualityUp(group, EMHeroQuality::BLUE, {hero}).value, 150);
}
