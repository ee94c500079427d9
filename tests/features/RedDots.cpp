/*
 * Judges the rules that decide where a red dot appears, and then the dots themselves. The larger
 * part needs no server: a test fills the client's record with packed lists, sets the device clock
 * and calls a rule, mostly just below and just at its limit. The fixture's helpers replace what an
 * earlier call has set, so the cases of a loop don't add up. The last part plays against the
 * practice server and checks that controls and listeners follow when a record or the time changes.
 */
#include "kq/model/reddots/RedDots.h"

#include "kq/dm/ActivityDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/FirstChargePackDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/dm/RewardPacksDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractGuild.h"
#include "kq/layer/city/CityEntry.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Marks.h"
#include "practice/SamplePlayer.h"
#include "tests/Play.h"
#include "tests/player/Player.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityCopy.h"
#include "vtk/em/EMEffectType.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Extra.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Mission.h"
#include "vtk/packed/MoneyFund.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/State.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/Wear.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Store.h"

#include <set>

using engine::Value;
using packed::Hero;

namespace {

constexpr int hour = 60 * 60;
// A noon in the device's time zone.
const engine::Calendar noon{.year = 2015, .month = 3, .day = 7, .hour = 12};

// A player without anything, for whom all features are open.
class RedDotRules : public PlayerTest {
protected:
	// The rules compare the record with the design tables, so these are loaded before any test.
	// The members user and now are declared further down, but they are ready when this body runs.
	RedDotRules() : PlayerTest({})
	{
		for (const std::string& table : PubModel::tables()) {
			EXPECT_EQ(PubModel::getInstance().load(table), "");
		}
		user.mission = engine::Bytes{packed::write(packed::Mission{0, EMMissionStatus::LEVEL_NOT_ENOUGH})};
		setTime(now);
	}

	// Sets the clock to an absolute time in seconds; the clock doesn't add the value to what it
	// had.
	static void setTime(std::int64_t time) { engine::deviceClock().set(static_cast<double>(time)); }

	// Replaces the whole bag. After setProps({{53, 10}}) and then setProps({{41, 100}}) no prop 53
	// is left, and the tests rely on that.
	void setProps(const std::map<int, int>& counts)
	{
		std::vector<packed::Slot> slots;
		for (const auto& [em_prop, count] : counts) {
			slots.push_back({{.em_properties = EMProperties::PROP, .id = em_prop, .count = count}});
		}
		user.itemPackNum = slots.size();
		user.items = pack(slots);
	}

	// Lets an activity run, and tells the player's progress in it if there is any.
	static void startActivity(int id, int em_activity, int em_activityCopy, const Value& progress = {})
	{
		// The activity is kept by its id: a second call with the same id replaces it, another id
		// adds one. The answer always holds one progress, and it belongs to the activity named by
		// its publicActivity_id, not to the id given here.
		InteractActivity& activities = InteractActivity::getInstance();
		activities.activityDMs[id] = std::make_shared<ActivityDM>(
		    Value::record({{"id", id},
		                   {"em_activity", em_activity},
		                   {"datas", engine::Bytes{{static_cast<char>(em_activityCopy), 1}}}}));
		activities.loadActivityDatasResponse(Value::list({progress}));
	}

	// The client's own record. The rules read it when they are called, so a change here counts at
	// once.
	User& user = *player.user;
	const std::int64_t now = engine::deviceClock().seconds(noon);
};

// The features of the city whose buttons have a red dot.
std::set<int> markedFeatures()
{
	// Entries without a feature or without a rule are left out, and a rule is tested for presence
	// before it is called. Features with several buttons count once.
	std::set<int> marked;
	for (const CityEntry& entry : CityEntry::all()) {
		if (entry.em_function && entry.dot && entry.dot()) {
			marked.insert(entry.em_function);
		}
	}
	return marked;
}

} // namespace

TEST_F(RedDotRules, PlayersOfEveryStageHaveSomethingToDo)
{
	using F = EMFunction;
	// While this is set, the temple's rule holds by itself and would hide whether its other
	// reasons do.
	player.isShowStyleTurnTableRedPot = false;
	const struct {
		int level;
		bool isBusy;
		std::set<int> marked;
	} cases[] = {
	    {1, false, {F::bar}},
	    {10, false, {F::bar, F::fight, F::activity}},
	    {30, false, {F::bar, F::fight, F::activity, F::cimelia, F::pvp, F::equip, F::beauty, F::seige, F::style}},
	    {10, true, {F::bar, F::fight, F::activity, F::role, F::hero, F::equip, F::skill, F::dailytask}},
	    {80,
	     true,
	     {F::bar, F::fight, F::activity, F::role, F::hero, F::equip, F::skill, F::beauty, F::cimelia, F::pvp, F::seige,
	      F::style, F::dailytask}},
	};
	for (const auto& [level, isBusy, marked] : cases) {
		SCOPED_TRACE(testing::Message() << level << (isBusy ? "-busy" : ""));
		const PubModel& design = PubModel::getInstance();
		// Each case replaces the player's record with one made for this level. A busy player's
		// record depends on the time, so it gets the fixture's noon.
		player.updateUser(
		    (isBusy ? practice::busyPlayer(level, design, now) : practice::samplePlayer(level, design)).toValue(now));
		EXPECT_EQ(markedFeatures(), marked);
	}
}

TEST_F(RedDotRules, HeroesGrowWithCoinSoulAndProps)
{
	// The hero is at level 2 and needs 57 souls and 21 coins for the next one.
	user.heroes = pack(std::vector<Hero>{{.id = 101, .exp = 150, .em_heroQuality = EMHeroQuality::GREEN, .owned = 1}});
	// The first row meets every condition exactly; each of the others misses one. In the second
	// the hero has already reached the player's level.
	const struct {
		int level;
		int coin;
		int soul;
		bool canUpgrade;
	} levels[] = {{3, 21, 57, true}, {2, 21, 57, false}, {3, 20, 57, false}, {3, 21, 56, false}};
	for (const auto& [level, coin, soul, canUpgrade] : levels) {
		user.level = level;
		user.coin = coin;
		user.heroSoul = soul;
		EXPECT_EQ(dots::canUpgrade(*player.getLevelHeroDMById(101)), canUpgrade) << level << " " << coin << " " << soul;
		// With one hero and no props for a breakthrough, the rule for all heroes has to agree with
		// the rule for this one.
		EXPECT_EQ(dots::heroGrowth(), canUpgrade);
	}
	const HeroPtr hero = player.getLevelHeroDMById(101);
	const int needed = static_cast<int>(hero->needBreakThroughProp);
	setProps({{PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID, needed - 1}});
	EXPECT_FALSE(dots::canBreakthrough(*hero));
	setProps({{PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID, needed}});
	EXPECT_TRUE(dots::canBreakthrough(*hero));
	// The props are still there, but at this quality there is no further breakthrough.
	user.heroes = pack(std::vector<Hero>{{.id = 101, .em_heroQuality = EMHeroQuality::ORANGE_2, .owned = 1}});
	EXPECT_FALSE(dots::canBreakthrough(*player.getLevelHeroDMById(101)));
}

TEST_F(RedDotRules, OnlyFamousGeneralsGainStars)
{
	const auto& heroes = PubModel::getInstance().heroes;
	for (const bool isFamous : {true, false}) {
		// Takes the first hero of either sort, so the design needs to have at least one of both.
		const auto row = *std::ranges::find_if(
		    heroes, [isFamous](const auto& hero) { return (hero->info->is_famous_general == 1) == isFamous; });
		const LevelHeroDM hero(row, 1, {.em_heroQuality = EMHeroQuality::GREEN, .owned = 1});
		user.heroStars = pack(std::vector<packed::HeroStars>{{hero.id, 1}});
		// Which prop raises the stars depends on the kind of creature. The second star takes 30 of
		// them; a hero who isn't famous gains nothing from the same 30.
		const int em_prop = static_cast<int>(PubCreatureType::star_prop_id(row->em_creaturetype));
		setProps({{em_prop, 29}});
		EXPECT_FALSE(dots::isEvolution(hero));
		setProps({{em_prop, 30}});
		EXPECT_EQ(dots::isEvolution(hero), isFamous);
	}
}

TEST_F(RedDotRules, FreePlacesInTheFormationWaitForHeroes)
{
	// A dot needs both a hero who stands nowhere and an open place. At level 24 with four heroes,
	// 104 is spare but has no place; at 25 a place for partners opens, and once 104 stands there
	// the dot goes. In the last row three in the team and three partners use up all six heroes,
	// whatever gaps lie between them.
	const struct {
		int level;
		int owned;
		std::vector<Hero> team;
		std::vector<packed::HeroId> partners;
		bool expected;
	} cases[] = {
	    {2, 1, {}, {}, false},
	    {3, 1, {}, {}, true},
	    {4, 1, {{101}}, {}, false},
	    {12, 2, {{101}}, {}, true},
	    {13, 2, {{101}, {102}}, {}, false},
	    // A place that opens at the player's very level doesn't count as taken.
	    {13, 2, {{101}, {}, {102}}, {}, true},
	    {14, 2, {{101}, {}, {102}}, {}, false},
	    {24, 4, {{101}, {102}, {103}}, {}, false},
	    {25, 4, {{101}, {102}, {103}}, {}, true},
	    {25, 4, {{101}, {102}, {103}}, {{104}}, false},
	    {25, 6, {{101}, {102}, {103}}, {{104}, {}, {}, {105}, {}, {}, {106}}, false},
	};
	for (int number = 0; const auto& [level, owned, team, partners, expected] : cases) {
		SCOPED_TRACE(number++);
		user.level = level;
		std::vector<Hero> heroes;
		// Owned heroes get the ids from 101 on, so owned = 4 gives 101 to 104, the same ids the
		// teams use.
		for (int id = 101; id <= 100 + owned; ++id) {
			heroes.push_back({.id = id, .em_heroQuality = EMHeroQuality::GREEN, .owned = 1});
		}
		user.heroes = pack(heroes);
		user.usedHeroes = pack(team);
		user.affiliateHeros = pack(partners);
		EXPECT_EQ(dots::formation(), expected);
	}
}

TEST_F(RedDotRules, EquipmentIsImprovedWithCoinAndProps)
{
	// Puts on a single piece in place of whatever was worn before.
	const auto wear = [this](int id, int level) {
		user.usedEquips =
		    pack(std::vector<packed::Slot>{{{.em_properties = EMProperties::EQUIP, .id = id, .level = level}}});
	};
	// The price is taken from the design's formula, so the cases with exactly this coin and with
	// one less stay right if the formula changes.
	const int coin = static_cast<int>(PubDesignGlobal::equip_upgrade_coin_required(9));
	const struct {
		int level; // of the piece
		int coin;
		std::map<int, int> props;
		bool canUpgrade;
	} cases[] = {
	    {9, coin, {{EMProp::EQUIP_BREAK_QIANGHUASHI, 9}}, true},
	    {9, coin - 1, {{EMProp::EQUIP_BREAK_QIANGHUASHI, 9}}, false},
	    {9, coin, {{EMProp::EQUIP_BREAK_QIANGHUASHI, 8}}, false},
	    // At level 10, the piece is turned into a better one, whatever the player's coin and level.
	    {10, 0, {{81, 10}, {85, 10}}, true},
	    {10, coin, {{81, 10}, {85, 9}, {EMProp::EQUIP_BREAK_QIANGHUASHI, 10}}, false},
	};
	user.level = 10;
	for (const auto& [level, coins, props, canUpgrade] : cases) {
		wear(1, level);
		user.coin = coins;
		setProps(props);
		EXPECT_EQ(dots::equipUpgrade(), canUpgrade) << level << " " << coins;
	}
	// The ids run from 1, so the size is also the id of the last piece. It is worn at the very
	// level at which it could be turned into a better one, with plenty of all the materials, so
	// nothing but the missing successor can prevent the dot.
	const int best = PubModel::getInstance().Equips.size();
	setProps({{81, 999}, {82, 999}, {83, 999}, {84, 999}, {85, 999}, {86, 999}, {87, 999}, {88, 999}});
	wear(best, PubModel::getInstance().getequipAdvance(best)->requireStrengthLevel);
	EXPECT_FALSE(dots::equipUpgrade()) << "there is no better piece";
}

TEST_F(RedDotRules, GemsAreInlaidAndComposed)
{
	const auto equips = PubModel::getInstance().Equips;
	const auto blue =
	    *std::ranges::find_if(equips, [](const auto& equip) { return equip->quality == EMQuality::BLUE; });
	const int kind = blue->em_equip;
	// Wears the blue piece with these gems and judges it. Places that aren't named are 0, which
	// means an empty hole.
	const auto inlay = [&](std::array<int, 4> gems) {
		user.usedEquips =
		    pack(std::vector<packed::Slot>{{{.em_properties = EMProperties::EQUIP, .id = blue->id, .gems = gems}}});
		return dots::equipInlay();
	};
	constexpr int levels = 11;
	// Each kind has 11 gems with ids in a row: kind 1 has 1 to 11, kind 2 has 12 to 22. For kind 3
	// the first is 2 * 11 + 1 = 23.
	const int first = (kind - 1) * levels + 1;
	EXPECT_FALSE(inlay({}));
	user.gems = pack(std::vector<packed::Gem>{{first, 1}});
	EXPECT_TRUE(inlay({first}));
	EXPECT_FALSE(inlay({first, first})) << "blue equipment has two holes";
	// The first gem of the next kind, going round after the fifth: kind 2 gives 2 * 11 + 1 = 23,
	// kind 5 gives 0 * 11 + 1 = 1.
	user.gems = pack(std::vector<packed::Gem>{{kind % 5 * levels + 1, 1}});
	EXPECT_FALSE(inlay({})) << "the gem is for other equipment";

	// Composing costs 500 for each level of the gem, so this is exactly enough for level 10: 5000.
	user.coin = 500 * (levels - 1);
	// Gem 11 is the last of the first kind. Three of them must not be taken as a step to gem 12,
	// which begins the next kind.
	user.gems = pack(std::vector<packed::Gem>{{levels, 3}});
	EXPECT_FALSE(dots::equipCompose()) << "there is no better gem";
	user.gems = pack(std::vector<packed::Gem>{{levels - 1, 3}});
	EXPECT_TRUE(dots::equipCompose());
	user.coin = 500 * (levels - 1) - 1;
	EXPECT_FALSE(dots::equipCompose());
	// Without gems the books alone decide: three are too few, four are enough.
	user.gems = {};
	setProps({{EMProp::ZHONGJI_SKILLBOOK, 3}});
	EXPECT_FALSE(dots::equipCompose());
	setProps({{EMProp::ZHONGJI_SKILLBOOK, 4}});
	EXPECT_TRUE(dots::equipCompose());
}

TEST_F(RedDotRules, BetterAccessoriesAreWorthAChange)
{
	constexpr packed::Extra none;
	constexpr packed::Extra weak{EMPropType::ATTACK_MAGIC, 1};
	constexpr packed::Extra strong{EMPropType::ATTACK_MAGIC, 80};
	const auto six = [](const packed::Extra& extra) {
		return WashedWearDM::Extras{extra, extra, extra, extra, extra, extra};
	};
	// Hairpins: green for level 10, blue for 25, purple for 40.
	const struct {
		// One accessory is worn and one lies in the bag; the first value is its id, and an empty
		// one stands for a free place.
		packed::Wear worn;
		packed::Wear other;
		bool isBetter;
	} cases[] = {
	    {{}, {6}, true},
	    {{6}, {6}, false},
	    {{6}, {11}, true},
	    {{11}, {6}, false},
	    {{11}, {16}, false}, // The player's level is too low.
	    // Without all six extra properties, any other blue one may be better.
	    {{11, six(none)}, {11, six(none)}, true},
	    {{11, six(weak)}, {11, six(strong)}, true},
	    {{11, six(strong)}, {11, six(weak)}, false},
	};
	// Enough for the blue hairpin of level 25, too low for the purple one of level 40.
	user.level = 30;
	for (int number = 0; const auto& [worn, other, isBetter] : cases) {
		SCOPED_TRACE(number++);
		user.usedWears = pack(std::vector{worn});
		user.wears = pack(std::vector{other});
		EXPECT_EQ(dots::wears(), isBetter);
	}
}

TEST_F(RedDotRules, SkillsNeedTheirLevelCoinAndBooks)
{
	// Marks a skill that hasn't been learned, since 0 is already a learned level.
	constexpr int unlearned = 100;
	// The rows fit one pattern: from level n the next step takes n + 2 books, 500 * (n + 2) coin
	// and player level 2 * n + 3. For 7 that is 9 books, 4500 coin and level 17; learning a skill
	// counts as n = -1. At 8 nothing more can be learned, however much the player has.
	const struct {
		int learned;
		int level;
		int coin;
		int books;
		bool canLearn;
	} cases[] = {{unlearned, 1, 500, 1, true}, {unlearned, 1, 499, 1, false}, {unlearned, 1, 500, 0, false},
	             {0, 3, 1000, 2, true},        {0, 2, 1000, 2, false},        {7, 17, 4500, 9, true},
	             {8, 100, 1000000, 100, false}};
	for (const auto& [learned, level, coin, books, canLearn] : cases) {
		// The other four skills stay unlearned. They mustn't bring a dot of their own, or the rows
		// that expect false would fail.
		user.skills = pack(std::vector<packed::Skill>{{{learned, unlearned, unlearned, unlearned, unlearned}}});
		user.level = level;
		user.coin = coin;
		setProps({{EMProp::CHUJI_SKILLBOOK, books}});
		EXPECT_EQ(dots::skills(), canLearn) << learned << " " << level << " " << coin << " " << books;
	}
}

TEST_F(RedDotRules, TreasuresAreMeltedOnceADay)
{
	user.coin = 99999;
	EXPECT_FALSE(dots::cimelias());
	user.coin = 100000;
	EXPECT_TRUE(dots::cimelias());
	engine::store().set("CimeliaTongbiTime", now);
	// The day is set at noon, so 12 hours later it is midnight. One second earlier it is still the
	// day of the melting.
	setTime(now + 12 * hour - 1);
	EXPECT_FALSE(dots::cimelias());
	setTime(now + 12 * hour);
	EXPECT_TRUE(dots::cimelias());

	using Cimelias = std::vector<packed::Cimelia>;
	EXPECT_FALSE(dots::cimeliaPlaces());
	user.level = 20;
	EXPECT_TRUE(dots::cimeliaPlaces()) << "an empty place is marked even if the bag is empty";
	user.usedCimelias = pack(Cimelias{{6}});
	EXPECT_TRUE(dots::cimeliaPlaces());
	user.cimelias = pack(Cimelias{{7}, {8}}); // The second one raises the same property as the worn one.
	EXPECT_FALSE(dots::cimeliaPlaces());
	user.cimelias = pack(Cimelias{{7}});
	user.usedCimelias = pack(Cimelias{{6}, {1}});
	EXPECT_FALSE(dots::cimeliaPlaces()) << "the next place opens at level 30";
}

TEST_F(RedDotRules, BeautiesAreCalledRaisedAndVisited)
{
	// Makes this the only beauty of the record and returns a fresh view of it. A view taken before
	// doesn't stand for the new state, so callers have to use the returned one.
	const auto meet = [this](packed::Beauty beauty) {
		user.beauty = pack(std::vector{beauty});
		return player.getLevelBeautyDM(1);
	};
	// Calling her takes 30000 coin and player level 20 along with the fragments; each is tried one
	// below its limit.
	BeautyPtr beauty = meet({.id = 1, .em_heroQuality = EMHeroQuality::BLUE, .fragments = 30});
	user.level = 20;
	user.coin = 29999;
	EXPECT_FALSE(dots::beautyGrowth());
	user.coin = 30000;
	EXPECT_TRUE(dots::canCalled(*beauty));
	user.level = 19;
	EXPECT_FALSE(dots::canCalled(*beauty));

	beauty = meet({.id = 1, .em_heroQuality = EMHeroQuality::BLUE, .called = 1});
	EXPECT_FALSE(dots::beautyGrowth());
	setProps({{53, 10}});
	EXPECT_TRUE(dots::canQualityUp(*beauty));
	EXPECT_FALSE(dots::canLinger(*beauty));
	// This also takes the ten props 53 away, which is why her quality can't be raised any more.
	setProps({{41, 100}});
	EXPECT_FALSE(dots::canQualityUp(*beauty));
	EXPECT_TRUE(dots::canLinger(*beauty));
	const int most = beauty->getAllLingerTimes();
	EXPECT_FALSE(
	    dots::canLinger(*meet({.id = 1, .em_heroQuality = EMHeroQuality::BLUE, .lingerTimes = most, .called = 1})));
}

TEST_F(RedDotRules, TheFirstRoomThatIsFreeOrDoneDecides)
{
	// A room is done at the very second of its end: done ends now, busy one second later.
	const std::int64_t end = now;
	const packed::SlimRoom closed{.id = 1};
	const packed::SlimRoom free{.id = 1, .opened = 1};
	const packed::SlimRoom busy{.id = 2, .end = end + 1, .em_properties = 1, .beauties = {1}, .opened = 1};
	const packed::SlimRoom done{.id = 2, .end = end, .em_properties = 1, .beauties = {1}, .opened = 1};
	// Closed rooms are passed over, and the first one that is free or done gives the answer. In
	// the last row the free room comes first, and the only called beauty is in the other room, so
	// there is no dot although that room is done. In the fourth row a second beauty can move in.
	const struct {
		std::vector<packed::SlimRoom> rooms;
		int called;
		bool expected;
	} cases[] = {{{closed, busy}, 2, false},
	             {{closed, done}, 1, true},
	             {{free, busy}, 1, false},
	             {{free, busy}, 2, true},
	             {{free, done}, 1, false}};
	for (int number = 0; const auto& [rooms, called, expected] : cases) {
		SCOPED_TRACE(number++);
		// Both beauties are in the record, but the second is called only in the cases with called
		// = 2. Beauty 1 is the one who occupies the rooms.
		user.beauty = pack(std::vector<packed::Beauty>{{.id = 1, .called = 1}, {.id = 2, .called = called > 1}});
		user.beauty_slimHouse = pack(rooms);
		EXPECT_EQ(dots::beautyRooms(), expected);
	}
}

TEST_F(RedDotRules, PurchasesBringGifts)
{
	EXPECT_FALSE(dots::firstCharge());
	user.moneyBought = 1;
	EXPECT_TRUE(dots::firstCharge());
	// The first gift has been taken; the next one depends on the sum bought.
	user.firstCharge_reward = true;
	EXPECT_FALSE(dots::firstCharge());
	const int amount = PubModel::getInstance().FirstChargePack[2]->charge_amount;
	user.moneyBought = amount;
	EXPECT_FALSE(dots::firstCharge()) << "the sum has to exceed the amount";
	user.moneyBought = amount + 1;
	EXPECT_TRUE(dots::firstCharge());
	// Gifts for the sum bought are recorded by the id of their pack, here 2 as in the table above.
	user.drawGrandTotalRecord = pack(std::vector<packed::Id>{{2}});
	EXPECT_FALSE(dots::firstCharge());

	const std::int64_t end = now + 1;
	user.moneyFund = engine::Bytes{packed::write(packed::MoneyFund{1, end})};
	user.userChargeRecords = pack(std::vector<packed::Charge>{{2, end}});
	EXPECT_TRUE(dots::moneyFund());
	EXPECT_TRUE(dots::monthCard());
	// At the very second of its end the fund no longer holds.
	setTime(end);
	EXPECT_FALSE(dots::moneyFund());
	EXPECT_TRUE(dots::monthCard()) << "the last gift can be taken later";
	// The purchase with id 1 runs one second longer and brings the fund's dot back, although the
	// fund's own time is over. The last 1 of the other purchase tells that its gift has been
	// taken.
	user.userChargeRecords = pack(std::vector<packed::Charge>{{1, end + 1}, {2, end, 1}});
	EXPECT_TRUE(dots::moneyFund());
	EXPECT_FALSE(dots::monthCard());
}

TEST_F(RedDotRules, MealsAreServedTwiceADay)
{
	constexpr int meals = 7;
	EXPECT_FALSE(dots::meal());
	startActivity(meals, EMActivity::DAILY_LIFE, 0);
	std::set<int> hours;
	// Tries every full hour of a day from noon on. The hour goes round at midnight: 13 hours after
	// noon give 25 % 24 = 1.
	for (int passed = 0; passed < 24; ++passed) {
		setTime(now + passed * hour);
		if (dots::meal()) {
			hours.insert((noon.hour + passed) % 24);
		}
	}
	EXPECT_EQ(hours, (std::set{12, 13, 16, 17, 18, 19}));
	setTime(now);
	startActivity(meals, EMActivity::DAILY_LIFE, 0,
	              Value::record({{"publicActivity_id", meals}, {"isEatMidnoon", true}, {"isEatEvening", false}}));
	// Lunch has been eaten, so noon has nothing left; four hours later the evening meal begins.
	EXPECT_FALSE(dots::meal());
	setTime(now + 4 * hour);
	EXPECT_TRUE(dots::meal());
}

TEST_F(RedDotRules, TheTimeOnlineStopsAtEachGift)
{
	const int needed = PubModel::getInstance().OnlinePacks[1]->minutes * 60;
	user.onlineTime_reward = needed - 1;
	EXPECT_FALSE(dots::onlinePack());
	// Time online is counted in frames. Setting the clock alone wouldn't move it, so every second
	// gets a frame of its own.
	const auto pass = [this](int seconds) {
		for (int second = 0; second < seconds; ++second) {
			running.frame(1);
		}
	};
	pass(3);
	EXPECT_TRUE(dots::onlinePack());
	// Three seconds have passed, but the count took only the one that was missing and then stopped
	// at the gift.
	EXPECT_EQ(user.onlineTime_reward, needed);
	// One second beyond the first gift the count is on its way to the next one and runs freely
	// again: 1 + 3 = 4.
	user.onlineTime_reward = needed + 1;
	pass(3);
	EXPECT_FALSE(dots::onlinePack());
	EXPECT_EQ(user.onlineTime_reward, needed + 4);
}

TEST_F(RedDotRules, StagesWaitWithChaptersChestsAndAttempts)
{
	user.copyId = 3;
	user.levelId = 15;
	EXPECT_FALSE(dots::campaign());
	// The step from 15 to 16 is what makes a further stage wait in this chapter.
	user.levelId = 16;
	EXPECT_TRUE(dots::campaign());
	user.levelId = 15;
	// A chest that was earned but not opened is enough, even if no stage waits.
	user.pveRewards = pack(std::vector<packed::Chapter>{{1, 15, {EMPveRewardStatus::FINISHED_UNACCEPTED}}});
	EXPECT_TRUE(dots::campaign());
	// Removes the chest again, so that the elite stages below are the only reason left.
	user.pveRewards = {};

	user.level = 50;
	user.life = 100;
	user.eliteCopyId = 3;
	const auto canFight = [](int chapter) { return dots::canfight(*PubModel::getInstance().getCopy(chapter)); };
	EXPECT_TRUE(canFight(2));
	EXPECT_FALSE(canFight(3)) << "the player has not finished this chapter";
	EXPECT_TRUE(dots::campaign());
	// Three attempts are used up in both chapters, but in the second one more was bought.
	user.elitePveTimes = pack(std::vector<packed::EliteAttempts>{{1, 3}, {2, 3, 1}});
	EXPECT_FALSE(canFight(1));
	EXPECT_TRUE(canFight(2));
	user.life = 0;
	EXPECT_FALSE(canFight(2));
}

TEST_F(RedDotRules, TrialsHaveAttemptsAndPauses)
{
	// Being static, it can be used in the lambda below without a capture.
	static constexpr int trial = 30;
	const auto progress = [](int fights, int bought, std::int64_t pause) {
		return Value::record(
		    {{"publicActivity_id", trial}, {"fight_times", fights}, {"buy_times", bought}, {"cooling_time", pause}});
	};
	// Two fights use up the attempts of the day; a purchase allows a third, and after four it is
	// used up as well. A pause that ends at this very second is over, one that ends a second later
	// isn't. Without any progress the trial can be fought.
	const struct {
		Value progress;
		bool expected;
	} cases[] = {{{}, true},
	             {progress(1, 0, now), true},
	             {progress(1, 0, now + 1), false},
	             {progress(2, 0, 0), false},
	             {progress(2, 1, 0), true},
	             {progress(4, 1, 0), false}};
	EXPECT_FALSE(dots::trials());
	for (const auto& [done, expected] : cases) {
		// The id stays the same, so each case replaces the activity of the one before.
		startActivity(trial, EMActivity::COPY, EMActivityCopy::SHOU_CHENG, done);
		EXPECT_EQ(dots::castleDefence(), expected);
		EXPECT_EQ(dots::trials(), expected);
	}
	EXPECT_FALSE(dots::castleAttack());
	// One of several is enough.
	startActivity(trial + 1, EMActivity::COPY, EMActivityCopy::SHOU_CHENG, progress(4, 1, 0));
	// The progress sent with activity 31 names activity 30, whose attempts are used up. Nothing is
	// known of fights in 31, so it is the one that brings the dot.
	EXPECT_TRUE(dots::castleDefence());
}

TEST_F(RedDotRules, OtherFightsHaveAttemptsToo)
{
	user.pvpTimes = 5;
	EXPECT_FALSE(dots::arena());
	// Five fights are the day's limit; the purchase allows one more, until the pause closes the
	// arena again.
	user.pvpBuyTimes = 1;
	EXPECT_TRUE(dots::arena());
	user.pvpNextTime = now + 1;
	EXPECT_FALSE(dots::arena());

	// Replaces the day's state of the siege: the city reached and the resets already used.
	const auto besiege = [this](int city, int resets) {
		user.gcldDailyData = engine::Bytes{packed::write(packed::SiegeDay{.city = city, .resets = resets})};
		return dots::siege();
	};
	EXPECT_TRUE(besiege(15, 1));
	// City 15 still leaves something to fight for, city 16 doesn't. A reset that hasn't been used
	// makes a new round possible.
	EXPECT_FALSE(besiege(16, 1));
	EXPECT_TRUE(besiege(16, 0));
	user.gcldGetRewards = pack(std::vector<packed::State>{{1}, {1}, {1}, {1}, {0}});
	// The fifth reward hasn't been taken, and that is enough after the last city without a reset.
	EXPECT_TRUE(besiege(16, 1));
}

TEST_F(RedDotRules, DailyTasksArePairedByTheirKinds)
{
	const auto& tasks = PubModel::getInstance().dailymissions;
	// The ids run from 1, so the size is also the id of the last task. Its kind is read
	// separately, because the progress and the rewards name the kind and not the id.
	const DailyMissionDM& last = *tasks[tasks.size()];
	const int kind = last.emDailyMission;
	const int most = last.maxCount;
	const auto done = [&](int times) { user.dailyMission = pack(std::vector<packed::DailyMission>{{kind, times}}); };
	done(most - 1);
	EXPECT_FALSE(dots::dailyTasks());
	done(most);
	EXPECT_TRUE(dots::dailyTasks());
	user.everyDayTaskGetReward = pack(std::vector<packed::Id>{{kind}});
	EXPECT_FALSE(dots::dailyTasks());

	// Points are the times done multiplied by the value of the task.
	EXPECT_EQ(player.getDailyPoints(), most * last.countValue);
	done(100);
	// All four rewards for points are taken. One that is still open, below the third, brings the
	// dot back.
	user.dailyMissionReward = pack(std::vector<packed::State>(4, {1}));
	EXPECT_FALSE(dots::dailyTasks());
	user.dailyMissionReward = pack(std::vector<packed::State>{{1}, {1}, {0}, {1}});
	EXPECT_TRUE(dots::dailyTasks());
}

TEST_F(RedDotRules, TheTempleWaitsForFightsAndRelations)
{
	EXPECT_TRUE(dots::styles()) << "nobody has opened the turntable yet";
	player.isShowStyleTurnTableRedPot = false;
	user.styleTicket = 1;
	EXPECT_FALSE(dots::styles()) << "the first hall opens at level 26";
	user.level = 26;
	EXPECT_TRUE(dots::styles());
	user.styleTicket = 0;
	EXPECT_FALSE(dots::styles());
	// A refresh that lies ahead gives no dot; it does from its very second on.
	engine::store().set("RefreshTime", now + 1);
	EXPECT_FALSE(dots::styles());
	setTime(now + 1);
	EXPECT_TRUE(dots::styles());

	// The refresh would go on holding the rule, so it is removed before the relation between
	// heroes is judged.
	engine::store().remove("RefreshTime");
	user.hero_stylePackage = pack(std::vector<packed::StyleHero>{{101, 1}, {102, 1}});
	EXPECT_TRUE(dots::styles());
	// The relation of the two heroes is now recorded under its id 1 and doesn't wait any longer.
	user.hero_style = pack(std::vector<packed::Id>{{1}});
	EXPECT_FALSE(dots::styles());
}

TEST_F(RedDotRules, GuildsWaitWithTheirBeastAndApplications)
{
	InteractGuild& guild = InteractGuild::getInstance();
	guild.SetUserGuild(Value::record({{"feedTimes", 0}, {"attackPetTimes", 3}}));
	// The beast hasn't been fed, but a player outside a guild gets no dot for it.
	EXPECT_FALSE(dots::guild());
	user.guild_id = 1;
	EXPECT_TRUE(dots::guild());
	// Feeding and attacks are both used up, so the application below is the only reason for a dot.
	guild.SetUserGuild(Value::record({{"feedTimes", 3}, {"attackPetTimes", 3}}));
	EXPECT_FALSE(dots::guild());
	guild.pushUpdateAdminApplyCount(1);
	EXPECT_TRUE(dots::guild());
}

TEST_F(RedDotRules, HeroesAreRecruitedForFree)
{
	// Both free recruitments are one second away; each of them brings the dot when its time has
	// come.
	user.heroGet1Time = user.heroGet2Time = now + 1;
	EXPECT_FALSE(dots::recruiting());
	user.heroGet1Time = now;
	EXPECT_TRUE(dots::recruiting());
	user.coinRaffleTodayTimes = 5;
	// The first kind has a daily limit as well: after five times the dot goes although its time
	// has come.
	EXPECT_FALSE(dots::recruiting());
	user.recruitTotalMoney = 500;
	EXPECT_TRUE(dots::recruiting());
	// The sum spent had earned a hero; with 106 recorded as drawn, the dot goes.
	user.drawBlessHeroRecord = pack(std::vector<packed::HeroId>{{106}});
	EXPECT_FALSE(dots::recruiting());
	user.heroGet2Time = now;
	EXPECT_TRUE(dots::recruiting());
}

TEST_F(RedDotRules, MailedRewardsAreCounted)
{
	EXPECT_FALSE(dots::rewardBox());
	player.pushUpdateRewardCount(1);
	EXPECT_TRUE(dots::rewardBox());
}

namespace {

// Plays a whole client, so the dots are put on and taken off by the running game and not by
// calling a rule.
class RedDotsOnScreen : public Play {
protected:
	std::shared_ptr<engine::Widget> addButton()
	{
		// The scene keeps the button among its children, and the caller shares it, so a test can
		// still look at a button that has left the scene.
		const auto button = engine::make<engine::Widget>();
		button->setContentSize({100, 50});
		engine::director().runningScene()->addChild(button);
		return button;
	}

	// Returns null while the button has no dot.
	static const engine::Node* dotOf(engine::Node& button) { return button.find("Panel_Attention_Icon"); }
};

} // namespace

TEST_F(RedDotsOnScreen, FollowTheirRules)
{
	play("lv10");
	practice::Player& player = server.player("lv10");
	// Without coin the rule doesn't hold at first, so the dot can be seen to appear later.
	player.coin = 0;
	wait(0.2);
	const auto button = addButton();
	const auto twin = addButton();
	RedDots::mark(*button, dots::heroGrowth);
	// Two controls share one rule, and both have to follow it.
	RedDots::mark(*twin, dots::heroGrowth);
	EXPECT_FALSE(dotOf(*button));

	// The hero is set back to no experience, so that he has room to grow and the coin alone
	// decides.
	player.heroes[1]->exp = 0;
	player.coin = 100000;
	wait(0.2);
	ASSERT_TRUE(dotOf(*button) && dotOf(*twin));
	player.coin = 0;
	wait(0.2);
	EXPECT_FALSE(dotOf(*button) || dotOf(*twin));
}

TEST_F(RedDotsOnScreen, FollowTheTime)
{
	play("lv20");
	const auto button = addButton();
	server.player("lv20").pvpNextTime = server.now() + 5;
	// The new time has to reach the client first, or the rule would be judged with the old one.
	wait(0.2);
	RedDots::mark(*button, dots::arena);
	EXPECT_FALSE(dotOf(*button));
	// Up to a second passes before the rules are judged, and both clocks count whole seconds.
	wait(8);
	EXPECT_TRUE(dotOf(*button));
	button->removeFromParent();
	// With five fights the rule no longer holds. A control still in the scene would lose its dot
	// now.
	server.player("lv20").pvpTimes = 5;
	wait(1);
	EXPECT_TRUE(dotOf(*button)) << "a control that has left is not touched any more";
}

TEST_F(RedDotsOnScreen, PanelsHearWhenARuleChanges)
{
	play("lv10");
	std::vector<bool> heard;
	// The listener gets the new state when the rule changes. It isn't called at the start, when
	// the rule doesn't hold.
	RedDots::follow(
	    dots::onlinePack, [&heard](bool holds) { heard.push_back(holds); }, engine::Life::endless());
	const int minutes = PubModel::getInstance().OnlinePacks[1]->minutes;
	pass(minutes * 60 - 30);
	EXPECT_TRUE(heard.empty());
	// The minute reaches from 30 seconds before the gift to 30 after it. The rule keeps holding
	// after the change, but that is told just once.
	pass(60);
	EXPECT_EQ(heard, std::vector{true});
}

TEST_F(RedDotsOnScreen, AControlHasOneMark)
{
	const auto button = addButton();
	Utils::setEffect(*button, EMEffectType::XunBao);
	// The dot takes the place of the effect instead of lying beside it.
	Utils::setReddot(*button);
	EXPECT_EQ(button->children().size(), 1);
	Utils::removeEffect(*button);
	EXPECT_TRUE(button->children().empty());
	// This effect leaves by itself after about a second, so no call has to remove it.
	Utils::setChangeEffect(*button, EMEffectType::DaoJuQiangHua);
	EXPECT_EQ(button->children().size(), 1);
	wait(1.1);
	EXPECT_TRUE(button->children().empty()) << "the effect has ended";
}
