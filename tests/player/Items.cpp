/*
 * Checks how the player reads what it owns, from the bag and worn equipment to gems, accessories,
 * treasures, costumes and star spirits, and what the rules compute from it. Records are packed
 * into the user or pushed by index, and the getters must show the new state afterwards. Places
 * count from 1 and belong to the pack: empty or unknown records are left out of the lists, yet
 * they don't shift the places of those behind them. Tests of formulas build the item directly from
 * a design row, sometimes a changed copy.
 */
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/LevelGemsDM.h"
#include "kq/dm/LevelProtossDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/dm/WearDM.h"
#include "kq/rules/Gems.h"
#include "kq/rules/Wears.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "tests/player/Player.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/Extra.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/StarSpirit.h"
#include "vtk/packed/Wear.h"

#include <algorithm>
#include <cmath>
#include <limits>

using engine::Bytes;
using engine::Value;
using packed::Slot;

namespace {

class Items : public PlayerTest {
protected:
	Items()
	    : PlayerTest({"creature", "equip", "equip_advance", "equip_stone", "prop", "wear", "cimelia", "hero_fashion",
	                  "protoss"})
	{
		// One less than the seven slots that the bag test fills, so its last slot lies outside the
		// bag at first.
		player.user->itemPackNum = 6;
	}

	Found<EquipDM> equipWith(int id, int value, int requiredLevel)
	{
		// Works on a copy of the row, so the value and required level can be fixed for a test
		// whatever the table says.
		const auto row = std::make_shared<EquipDM>(*design.getEquip(id));
		row->properties[1]->value = value;
		row->required_level = requiredLevel;
		return row;
	}

	PubModel& design = PubModel::getInstance();
};

// The tests rely on this id having no row in the tables they use it with.
constexpr int unknown = 250;
constexpr int weapon = 2;
constexpr int betterWeapon = 7;
constexpr int bestWeapon = 72;

Slot props(int em_prop, int count)
{
	return {{.em_properties = EMProperties::PROP, .id = em_prop, .count = count}};
}

Slot equip(int id, int level = 1, std::array<int, 4> gems = {})
{
	return {{.em_properties = EMProperties::EQUIP, .id = id, .level = level, .gems = gems}};
}

} // namespace

TEST_F(Items, TheBagIsReadSlotBySlot)
{
	const Slot ring = {{.em_properties = EMProperties::HERO_RING, .id = 101}};
	const Slot unexpected = {{.em_properties = EMProperties::COIN, .count = 9}};
	player.user->items = pack(std::vector{props(EMProp::GOLD_KEY, 300), unexpected, equip(weapon), props(unknown, 1),
	                                      ring, Slot(), props(EMProp::GOLD_KEY, 5)});
	EXPECT_EQ(player.getItems().props.size(), 1);
	EXPECT_EQ(player.getItems().equips.at(3)->id, weapon);
	EXPECT_TRUE(player.getItems().rings.contains(5));
	// Counts filled slots, including the coins and the unknown prop that appear in no list. Of the
	// six slots within the bag only the last is empty.
	EXPECT_EQ(player.getItemsCount(), 5);
	EXPECT_EQ(player.getPropCount(EMProp::GOLD_KEY), 300);

	// The seventh slot now belongs to the bag, and its 5 keys join the 300.
	player.pushUpdateItemPackNum(7);
	EXPECT_EQ(player.getPropCount(EMProp::GOLD_KEY), 305) << "both stacks count";
	player.pushUpdateItemByPackIndex(1, Bytes{packed::write(props(EMProp::SILVER_KEY, 2))});
	constexpr int most = std::numeric_limits<int>::max();
	player.pushUpdateItemByPackIndex(7, Bytes{packed::write(props(EMProp::SILVER_KEY, most))});
	// The other stack holds 2 more, so a plain sum would overflow; the count stops at the largest
	// int.
	EXPECT_EQ(player.getPropCount(EMProp::SILVER_KEY), most);
	player.pushUpdateItemByPackIndex(7, Bytes{packed::write(equip(betterWeapon))});
	// Both stacks of gold keys have been overwritten by now, and the silver keys of slot 7 have
	// given way to a weapon, which leaves the 2 in slot 1.
	EXPECT_EQ(player.getPropCount(EMProp::GOLD_KEY), 0);
	EXPECT_EQ(player.getPropCount(EMProp::SILVER_KEY), 2);
	EXPECT_EQ(player.getItems().equips.at(7)->id, betterWeapon);
	// Pushed places are kept in order and with repeats, until another player signs in.
	EXPECT_EQ(player.updateItemIndexs, (std::vector{1, 7, 7}));

	player.updateUser(Value::record({{"id", 2}}));
	EXPECT_TRUE(player.getItems().equips.empty());
	EXPECT_TRUE(player.updateItemIndexs.empty());
}

TEST_F(Items, WornEquipmentKeepsItsSlot)
{
	player.user->usedEquips = pack(std::vector{Slot(), equip(weapon, 9), equip(unknown), equip(4)});
	ASSERT_EQ(player.getUsedEquips().size(), 2);
	EXPECT_EQ(player.getUsedEquips()[0]->packIndex, 2);
	EXPECT_EQ(player.getUsedEquips()[1]->packIndex, 4);
	// The 2 is the place in the pack, not in the list: it changes the first entry, because place 1
	// is empty.
	player.pushUpdateUsedEquipByIndex(2, Bytes{packed::write(equip(weapon, 10))});
	EXPECT_EQ(player.getUsedEquips()[0]->level, 10);
}

TEST_F(Items, TheSmithyShowsTheNextStep)
{
	const auto row = equipWith(weapon, 50, 25);
	const auto at = [&row](int level, int advance = 0) {
		return LevelEquipDM(row, 0, {.id = weapon, .level = level, .advance = advance});
	};
	// The next value at level 9 must equal the current one at level 10, which the following line
	// checks.
	EXPECT_EQ(at(9).GetValueNext(), 117);
	EXPECT_EQ(at(10).GetValueNow(), 117);
	EXPECT_EQ(at(10).GetValueNext(), 112 + 6) << "the better weapon at level 1";
	// The best weapon has no successor, so at its last level there is no next value.
	EXPECT_EQ(LevelEquipDM(design.getEquip(bestWeapon), 0, {.id = bestWeapon, .level = 90}).GetValueNext(),
	          std::nullopt);
	for (const auto& [level, coins] : {std::pair(1, 2006), {10, 2150}, {11, 3286}, {21, 5386}}) {
		EXPECT_EQ(at(level).GetStrengthNeedCoins(), coins) << level;
		EXPECT_EQ(at(level).GetStrengthNeedProps(), level);
	}
	// The next step is the multiple of 3 above the current advance: 2 leads to 3, but 3 already
	// leads to 6.
	for (const auto& [advance, next] : {std::pair(0, 3), {2, 3}, {3, 6}}) {
		EXPECT_EQ(at(1, advance).GetBreakAdvanceLevel(), next) << advance;
	}
	EXPECT_EQ(at(1).GetEnchantNeedCoins(), 3000);
	EXPECT_EQ(at(1).getEnchantPropNeed(), 1);
	EXPECT_EQ(at(1).GetEnchantTypeMaxValue(EMPropType::HIT), 2);
	EXPECT_EQ(at(1).getEMProp(), EMProp::ADD_ATTACK_PHYSICS_FUMO_STONE);
}

TEST_F(Items, GemsAreRatedAgainstTheBestOfTheirKind)
{
	const auto rate = [this](std::array<int, 4> gems) {
		const LevelEquipDM equip(design.getEquip(weapon), 0, {.id = weapon, .level = 1, .gems = gems});
		const auto [value, best] = Utils::getEquipStoneFightValue(equip);
		return std::tuple(Utils::getEquipStoneMaxLv(equip), value, best);
	};
	// Four gems of the best sort: 1407 plus 5 percent rounded down is 1477, so 4 * 10 * 1477 =
	// 59080.
	const double best = 4 * 10 * (1407 + std::floor(1407 * 0.05));
	EXPECT_EQ(rate({12, 15, 0, 0}), std::tuple(4, 10 * (13 + 52), best));
	// Without gems the best value is 0 too, not the 59080 from above.
	EXPECT_EQ(rate({}), std::tuple(0, 0, 0));
	// The class depends on the share of the best value and rises at 5, 15, 30 and 80 percent; more
	// than 100 percent stays in class 5.
	for (const auto& [value, gemClass] : {std::pair(4, 0), {5, 1}, {15, 2}, {30, 3}, {79, 4}, {80, 5}, {120, 5}}) {
		EXPECT_EQ(Utils::getEquipStoneClassByFightValue(value, 100), gemClass) << value;
	}
	// A best value of 0, as for equipment without gems, gives class 0 although no share can be
	// computed.
	EXPECT_EQ(Utils::getEquipStoneClassByFightValue(0, 0), 0);

	player.user->gems = pack(std::vector<packed::Gem>{{1, 5}, {2, 0}});
	player.pushUpdateGemByIndex(2, Bytes{packed::write(packed::Gem{9, 3})});
	EXPECT_EQ(player.getGems().at(2).count, 3) << "the push changes only the count";
}

TEST_F(Items, ExtraPropertiesOfAccessoriesAreRated)
{
	constexpr int ring = 4;
	const auto row = design.getWear(ring);
	const double highest = row->getExtra_properties_em()[EMPropType::HP]->value;
	// Rates are shares of the highest value. Four values of at least 0.9 earn the orange mark in
	// the first row; the second has three and gets white. A single 0 takes away the mark and makes
	// the worst quality 0, while the best still counts. Six zeros leave white as the best.
	const struct {
		std::array<double, 6> rates;
		std::optional<int> mark;
		int best;
		int worst;
	} cases[] = {
	    {{0.9, 1, 1, 1, 0.1, 0.1}, EMQuality::ORANGE, EMQuality::ORANGE, EMQuality::WHITE},
	    {{1, 1, 1, 0.5, 0.6, 0.25}, EMQuality::WHITE, EMQuality::ORANGE, EMQuality::GREEN},
	    {{1, 1, 1, 0.5, 0.8, 0}, std::nullopt, EMQuality::ORANGE, 0},
	    {{}, std::nullopt, EMQuality::WHITE, 0},
	};
	for (const auto& [rates, mark, best, worst] : cases) {
		WashedWearDM::Extras extras;
		std::ranges::transform(rates, extras.begin(), [highest](double rate) {
			// Rounded up, so that a value meant to sit on a limit such as 0.9 doesn't fall just
			// below it.
			return packed::Extra{EMPropType::HP, static_cast<int>(std::ceil(rate * highest))};
		});
		const WashedWearDM wear(row, 0, extras);
		EXPECT_EQ(Utils::calWearsDiamondQuality(wear), mark);
		EXPECT_EQ(Utils::getBestQualityInWearProps(wear), best);
		EXPECT_EQ(Utils::getWorstQualityInWearProps(wear), worst);
	}
}

TEST_F(Items, AccessoriesStrengthenTheLordAndStandInOrder)
{
	const packed::Wear plain{.id = 1};
	const packed::Wear good{.id = 6, .extras = {{{EMPropType::HIT, 7}, {EMPropType::ATTACK_MAGIC, 20}}}};
	player.user->wears = pack(std::vector{plain, packed::Wear{.id = unknown}, good});
	std::vector<int> places;
	for (const WearPtr& wear : player.getWearsByPower()) {
		places.push_back(wear->packIndex);
	}
	// The stronger accessory at place 3 comes first, and place 2 is missing because its id is
	// unknown.
	EXPECT_EQ(places, (std::vector{3, 1}));
	// Pushing an empty record is how a place is cleared.
	player.pushUpdateWearsByIndex(3, Bytes{packed::write(packed::Wear())});
	EXPECT_EQ(player.getWears().size(), 1);

	player.pushUpdateUsedWearsByIndex(1, Bytes{packed::write(good)});
	zkLevelCreatureVO sum;
	player.getUsedWears().at(1)->addPropertiesTo(sum);
	EXPECT_EQ(sum.hit, 7);
	// The extra property and the main one of the design row add up in the same field.
	EXPECT_EQ(sum.attack_magic, 20 + design.getWear(6)->main_properties[1]->value);
}

TEST_F(Items, TreasuresGrowWithTheirExperience)
{
	// Level n begins at 25 * n * (n - 1): 50 for level 2 and 61250 for level 50. Another 1000
	// stays within level 50.
	for (const auto& [exp, level] : {std::pair(0, 1), {49, 1}, {50, 2}, {25 * 50 * 49 + 1000, 50}}) {
		EXPECT_EQ(LevelCimeliaDM(design.getCimelia(1), 0, exp).getLevel(), level) << exp;
	}
	const auto row = std::make_shared<CimeliaDM>(*design.getCimelia(5));
	ASSERT_EQ(row->quality, EMQuality::BLUE);
	row->properties[1]->em_propType = EMPropType::HIT;
	row->properties[1]->value = 5;
	// 25 * 5 * 4 = 500 experience is where level 5 begins.
	const LevelCimeliaDM fifth(row, 0, 25 * 5 * 4);
	EXPECT_EQ(fifth.getProperties()[1]->value, 33);
	// Asked twice, because growth written back into the row would make the second answer larger.
	EXPECT_EQ(fifth.getProperties()[1]->value, 33) << "the design row stays as it is";
	EXPECT_FALSE(LevelCimeliaDM(design.getCimelia(126), 0, 0).getProperties());
}

TEST_F(Items, OnlyTreasuresOfLowQualityAreDevoured)
{
	constexpr int purple = 1;
	constexpr int blue = 5;
	player.user->cimelias = pack(std::vector<packed::Cimelia>{{purple}, {purple}, {}, {purple}, {unknown}});
	// The count includes the unknown treasure but not the empty record, while the list below has
	// only the three known ones.
	EXPECT_EQ(player.getCimeliasCount(), 4);
	ASSERT_EQ(player.getCimelias().size(), 3);
	EXPECT_EQ(player.getCimelias()[2]->index, 4);
	EXPECT_FALSE(player.getCimeliasCanDevour());
	// A blue treasure alone isn't enough, nor are two purple ones: it takes a low one and a second
	// one to eat it. An unknown id doesn't count as the second.
	for (const auto& [pool, canEat] : {std::pair(std::vector{blue}, false),
	                                   {{purple, purple}, false},
	                                   {{blue, purple}, true},
	                                   {{blue, unknown}, false}}) {
		std::vector<packed::Cimelia> records;
		for (const int id : pool) {
			records.push_back({id});
		}
		player.pushUpdateCimeliaCoinPool(pack(records));
		EXPECT_EQ(player.coinPoolCimeliasCanEat(), canEat);
	}
	player.pushUpdateCimeliaCoinPool(pack(std::vector<packed::Cimelia>(16, {blue})));
	// The pool holds 15, so the sixteenth is left out.
	EXPECT_EQ(player.getCoinPoolCount(), 15);
}

TEST_F(Items, CostumesAndStarSpiritsAreFoundById)
{
	player.pushUpdateHeroFashions(Bytes{{103, 1, 101}});
	// The ids are single bytes. The 1 matches no costume and is dropped, and the others keep their
	// order.
	ASSERT_EQ(player.getHeroFashions().size(), 2);
	EXPECT_EQ(player.getHeroFashions()[0]->id, 103);

	player.pushUpdateStarSpirit(pack(std::vector<packed::StarSpirit>{{.id = 1, .level = 2}}));
	zkLevelCreatureVO sum;
	player.getProtossInfo().at(1).addPropertiesTo(sum);
	// A spirit of level 2 gives the bonuses of both levels: 100 from the first and 200 from the
	// second.
	EXPECT_EQ(sum.attack_magic, 100 + 200);
	EXPECT_DOUBLE_EQ(sum.hp_percent, 0.01 + 0.02);
}
