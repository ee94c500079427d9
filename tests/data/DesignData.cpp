/*
 * Tests how JSON design tables become the rows of the PubModel, in two groups. The first loads the
 * tables of the application and checks that they fit together: references, numbering, figures, and
 * the experience that missions give. The second writes small tables into a temporary folder, loads
 * them through the same store and compares rows, returned errors and log lines. A table that
 * cannot be used at all is reported by the result of load, while mistakes inside a table go to the
 * log, so many tests look at both.
 */
#include "kq/model/PubModel.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "kq/dm/AlertDM.h"
#include "kq/dm/AreaDM.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CityKingRewardsDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/CurrencyDM.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/ElfCopyDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/GroupsDM.h"
#include "kq/dm/GuideDM.h"
#include "kq/dm/GuideStepDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroFightSublevels.h"
#include "kq/dm/HeroInfoAdvanceDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/HeroInfoStarValuesDM.h"
#include "kq/dm/HeroRingDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/LevelSkillDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/dm/NpcDM.h"
#include "kq/dm/PropDM.h"
#include "kq/dm/PropFromDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/RankInfoDM.h"
#include "kq/dm/ReadRows.h"
#include "kq/dm/RelationsDM.h"
#include "kq/dm/RoleLevelExpDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SkillLevelDM.h"
#include "kq/dm/StarConditionDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/dm/TreasureBoxDM.h"
#include "kq/dm/VipDM.h"
#include "kq/dm/VipRightDM.h"
#include "kq/vo/ItemVO.h"
#include "practice/Item.h"
#include "practice/Levels.h"
#include "tests/TemporaryFolder.h"
#include "vtk/em/EMAlertType.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <tuple>

using engine::Value;

namespace {

// A text that cannot be parsed fails the test with the parser's message, but an empty value is
// returned so that the test can go on.
Value json(const std::string& text)
{
	std::string mistake;
	const auto value = engine::readJson(text, &mistake);
	EXPECT_TRUE(value) << mistake;
	return value.value_or(Value());
}

// Checks the design tables of the client.
class SampleData : public testing::Test {
protected:
	// The members at the end of the class are built before this body runs, so the engine is
	// already there when the tables are read. An empty result only means that a table was usable
	// as a whole; rows that were skipped show up in the log, which LoadsWithoutErrors checks.
	SampleData()
	{
		engine::single<engine::Log>();
		for (const std::string& table : PubModel::tables()) {
			EXPECT_EQ(store.load(table), "");
		}
	}

	// Checks that all items and heroes to which a table refers exist.
	void checkReferences(const Value& value, const std::string& place)
	{
		// Whatever has both a kind and a value1 is treated as a drop, wherever it stands in the
		// table. An item that cannot be found is recognised by its empty name.
		if (value["em_properties"] && value["value1"]) {
			EXPECT_NE(ItemVO(DropDM(value)).name, "") << place << " " << value;
		}
		for (const char* heroes : {"creature_ids", "recommendHeroes"}) {
			for (const Value& hero : value[heroes].items()) {
				// In these lists 0 is accepted as an entry without a hero.
				EXPECT_TRUE(hero == 0 || store.getHero(hero)) << place << " " << value;
			}
		}
		for (const char* hero : {"boss_id", "creature_id"}) {
			EXPECT_TRUE(!value[hero] || store.getHero(value[hero])) << place << " " << value;
		}
		// Lists and objects are both walked, so references are found at any depth. Only field
		// names extend the place: a drop of a stage is reported under "level levels sublevels
		// drops", without its position.
		for (const Value& nested : value.items()) {
			checkReferences(nested, place);
		}
		for (const auto& [name, nested] : value.fields()) {
			checkReferences(nested, place + " " + name);
		}
	}

	engine::Engine running{{.application = "app"}};
	PubModel& store = PubModel::getInstance();
};

// Loads design tables that a test writes.
class DesignData : public testing::Test {
protected:
	DesignData() { engine::single<engine::Log>(); }

	// Writes the table to the place where the store looks for it and has it read from there. The
	// stream is a temporary that closes at the end of its statement, so the text is on the disk
	// before load begins. A later call for the same table overwrites the file. Returns the error
	// of the whole table, or an empty text.
	std::string load(const std::string& table, const std::string& text)
	{
		std::filesystem::create_directories(folder / "res/datas");
		std::ofstream(folder / "res/datas" / (table + ".json")) << text;
		return store.load(table);
	}

	// Needs at least one logged line, as the last element of an empty list must not be read.
	std::string lastLine() { return engine::single<engine::Log>().lines.back(); }

	// Has to stand before the engine, which is started with this folder, and is therefore also
	// destroyed after it.
	const TemporaryFolder folder;
	engine::Engine running{{.application = folder}};
	PubModel& store = PubModel::getInstance();
};

} // namespace

TEST_F(SampleData, LoadsWithoutErrors)
{
	// The lines come from the loading in the fixture's constructor. Each one becomes a failure of
	// its own, so a single run shows all mistakes.
	for (const std::string& line : engine::single<engine::Log>().lines) {
		ADD_FAILURE() << line;
	}
}

TEST_F(SampleData, HasNoBrokenReferences)
{
	for (const std::string& table : PubModel::tables()) {
		// Walks the raw JSON and not the loaded rows, because the search goes by column names and
		// must also see what the rows do not keep.
		checkReferences(json(*engine::files().read("res/datas/" + table + ".json")), table);
	}
}

TEST_F(SampleData, HasAFigureAndWordsForEverybody)
{
	const Value figures = json(*engine::files().read("res/drawings/figures.json"));
	const auto check = [&](const engine::Value& skeleton) {
		// A skeleton may be drawn in either of the two groups of figures.
		EXPECT_TRUE(figures["people"][skeleton.text()] || figures["beings"][skeleton.text()]) << skeleton;
	};
	for (const auto& hero : store.heroes) {
		check(hero->skeleton);
		// The texts are joined before the comparison, so one of the two is enough.
		EXPECT_NE(hero->info->desc + hero->info->skill_desc, "") << hero->id;
	}
	for (const auto& beauty : store.beauties) {
		check(beauty->skeleton);
	}
	for (const auto& costume : store.heroFashions) {
		check(costume->skeleton);
	}
	for (const auto& mission : store.Missions) {
		check(store.getNpc(mission->npc_id_from)->skeleton);
		// The product is 0 as soon as one of the lists is empty, so both sides of the mission must
		// have something to say.
		EXPECT_GT(mission->from_talks.size() * mission->to_talks.size(), 0) << mission->id;
	}
}

// Screens and the player's packed records rely on these numbers.
TEST_F(SampleData, HasTheRequiredIds)
{
	// Chapters are numbered from 1 without gaps, and their stages run on across chapters: chapter
	// 3 has the stages 11 to 15. The checks that later lines depend on are assertions, since they
	// would otherwise follow an empty pointer.
	for (int chapter = 1; chapter <= store.copys.size(); ++chapter) {
		const auto copy = store.getCopy(chapter);
		ASSERT_TRUE(copy && copy->levels.size() == 5 && copy->elite_level && copy->area) << chapter;
		EXPECT_TRUE(copy->stardrops1 && copy->stardrops2 && copy->stardrops3) << chapter;
		for (int stage = 5 * chapter - 4; stage <= 5 * chapter; ++stage) {
			ASSERT_TRUE(copy->levels[stage]) << stage;
			EXPECT_TRUE(copy->levels[stage]->star2Condition && copy->levels[stage]->star3Condition) << stage;
			EXPECT_EQ(copy->levels[stage]->star3Drops.size(), 5) << stage;
		}
	}
	EXPECT_GE(store.Missions.size(), 3);
	for (int id = 1; id <= store.Missions.size(); ++id) {
		const auto mission = store.getMission(id);
		ASSERT_TRUE(mission) << id;
		EXPECT_TRUE(store.getLevel(mission->level_id) && store.getNpc(mission->npc_id_from) &&
		            store.getNpc(mission->npc_id_to));
	}
	for (int kind = 1; kind <= 5; ++kind) {
		for (int level = 1; level <= 11; ++level) {
			// Gems are ordered by kind and then by level, with eleven levels each: kind 2 at level
			// 3 has the id 1 * 11 + 3 = 14.
			const auto gem = store.getequipStone((kind - 1) * 11 + level);
			ASSERT_TRUE(gem && gem->em_equip == kind && gem->level == level);
		}
		EXPECT_EQ(store.groups[kind]->em_group, kind);
		// Equipment comes in blocks of five with one piece for each kind, so block 10 with kind 3
		// is id 13. An incomplete last block fails too: with 12 pieces, ids 13 to 15 would be
		// missing.
		for (int block = 0; block < store.Equips.size(); block += 5) {
			const auto piece = store.getEquip(block + kind);
			ASSERT_TRUE(piece && piece->em_equip == kind && store.getequipAdvance(piece->id)) << block;
		}
	}
	for (int chain = 1; chain <= 4; ++chain) {
		for (int advance = 0; advance < LevelSkillDM::advances; ++advance) {
			const auto skill = store.getSkill(chain, advance);
			ASSERT_TRUE(skill);
			// Levels of a skill start at 0, so a maxLevel of 10 takes 11 rows.
			EXPECT_EQ(skill->levels.size(), skill->maxLevel + 1);
		}
		EXPECT_FALSE(store.getSkill(chain, LevelSkillDM::advances)) << "nobody can learn it on the skills screen";
	}
	// Unlike chapters and missions, these levels count from 0.
	for (int level = 0; level < store.vips.size(); ++level) {
		ASSERT_TRUE(store.getVip(level)) << level;
		EXPECT_GT(store.getVip(level)->loading_pics.size(), 0u);
	}
	for (const auto& beauty : store.beauties) {
		EXPECT_TRUE(store.getProp(beauty->gift));
		// Both the quality at which a beauty starts in the table and ORANGE_2 need a row of their
		// own.
		EXPECT_TRUE(beauty->qualities[beauty->quality] && beauty->qualities[EMHeroQuality::ORANGE_2]);
	}
	for (const int kind : EMAlertType::ems()) {
		EXPECT_TRUE(store.getAlert(kind)) << kind;
	}
}

// A feature is announced as soon as its mission's stage is won, and its parts open with the mission's reward.
TEST_F(SampleData, WhatIsAnnouncedCanBeUsedAtOnce)
{
	constexpr int partsOfFeature = 10;
	for (const auto& mission : store.Missions) {
		for (const Value& feature : mission->em_function.items()) {
			const auto whole = feature.toInt();
			// A number that can be divided by ten is a whole feature, and the nine after it are
			// its parts: 30 has 31 to 39. For a number such as 31 the condition fails at once and
			// nothing is checked.
			for (int part = whole + 1; whole % partsOfFeature == 0 && part < whole + partsOfFeature; ++part) {
				// A part without a mission is looked up as 0, which is no mission's id, so it
				// passes.
				EXPECT_NE(store.func2Mission[part], mission->id)
				    << part << " waits for the reward of the mission that announces " << whole;
			}
		}
	}
	// Gives the level of the mission that opens a feature. The feature must have such a mission,
	// as the result is followed without a check.
	const auto levelAt = [this](int em_function) { return store.getMission(store.func2Mission[em_function])->level; };
	EXPECT_GE(levelAt(EMFunction::style), store.getStyle(1)->levelRequire);
	EXPECT_GT(practice::starSpiritLevelFor(levelAt(EMFunction::protoss)), 0);
	for (const auto& trial : {store.hero_fights, store.castle_attacks, store.castle_defences, store.enemy_attacks}) {
		// Only the first sublevel of the first entry counts: one trial of each sort has to be open
		// to a lord who has just reached the feature.
		const auto easiest = *trial.first()->sublevels.begin();
		EXPECT_GE(levelAt(EMFunction::shilian), easiest->min_level);
	}
}

// Stars are switched off in all editions, see Globals::SKIP_RELATIONCS.
TEST_F(SampleData, NothingBringsWhatOnlyStarsNeed)
{
	// The check calls itself for nested values. It therefore needs a named function type and
	// captures itself by reference.
	const std::function<void(const Value&, const std::string&)> check = [&](const Value& value,
	                                                                        const std::string& table) {
		const auto id = value["value1"].integer();
		// Covers all ids from the first to the last of the star items, both included, and thus
		// relies on their numbers lying next to each other.
		EXPECT_FALSE(value["em_properties"] == EMProperties::PROP && id >= EMProp::HERO_STAR_JIN_ZHAN_PHYSICS &&
		             id <= EMProp::HERO_STAR_YUAN_CHENG_MAGIC)
		    << table << " " << value;
		for (const Value& nested : value.items()) {
			check(nested, table);
		}
		for (const auto& [name, nested] : value.fields()) {
			check(nested, table);
		}
	};
	for (const std::string& table : PubModel::tables()) {
		check(json(*engine::files().read("res/datas/" + table + ".json")), table);
	}
}

// A lord who fights at each stage at most twice and ends his missions has the level for all that follows.
TEST_F(SampleData, LordsReachEachChapterInTime)
{
	// Adds up value1 of the drops that give experience and counts all others as 0. The rate of a
	// drop is not considered.
	const auto experienceIn = [](const Rows<DropDM>& drops) {
		double sum = 0;
		for (const auto& drop : drops) {
			sum += drop->em_properties == EMProperties::EXP ? drop->value1 : 0;
		}
		return sum;
	};
	double exp = 0;
	for (const auto& mission : store.Missions) {
		const auto stage = store.getLevel(mission->level_id);
		const int needed = practice::lordExpAtLevel(mission->level, store);
		// Both checks come before the addition below, so what a stage and its mission give never
		// helps to reach that same stage.
		EXPECT_GE(exp, needed) << mission->name;
		EXPECT_GE(exp, practice::lordExpAtLevel(stage->min_level, store)) << stage->name;
		// The stage counts twice and the mission once: with 30 from the stage and 40 from the
		// mission, 100 is added.
		exp += 2 * experienceIn(stage->drops) + experienceIn(mission->drops);
	}
}

TEST_F(DesignData, AnUnreadableTableIsAnErrorWithItsName)
{
	// Nothing has been written to the folder yet, so the file itself is missing.
	EXPECT_EQ(store.load("creature"), "res/datas/creature.json: is missing");
	const std::pair<const char*, const char*> cases[] = {
	    {"{\"creatures\": [\n{\"id\": 1,}]}", "res/datas/creature.json: line 2: "},
	    {"{\"heroes\": []}", "res/datas/creature.json/creatures: is missing"},
	    {"{\"creatures\": {\"id\": 1}}", "res/datas/creature.json/creatures: is not a list"},
	};
	for (const auto& [text, mistake] : cases) {
		const std::string error = load("creature", text);
		EXPECT_TRUE(error.starts_with(mistake)) << error;
	}
	// A name that belongs to no table is an error as well, not an empty success.
	EXPECT_NE(store.load("nothing"), "");
}

TEST_F(DesignData, AnInvalidRowIsSkippedAndLogged)
{
	const std::pair<const char*, const char*> cases[] = {
	    {"7", ": is not an object"},
	    {"null", ": is missing"},
	    {R"({"id": 1})", "/info: is missing"},
	    {R"({"id": 1, "info": [1]})", "/info: is not an object"},
	    {R"({"info": {}})", "/id: is missing"},
	    {R"({"id": -1, "info": {}})", "/id: is not a whole number from 0 up"},
	    {R"({"id": "one", "info": {}})", "/id: is not a whole number from 0 up"},
	};
	for (const auto& [row, mistake] : cases) {
		// The log keeps growing over the cases, so its length before each one shows that exactly
		// one line is added.
		const auto before = engine::single<engine::Log>().lines.size();
		// The bad row stands between two good ones, and the table still counts as loaded.
		// Positions in messages start at 1, which makes it creatures/2 in each case.
		EXPECT_EQ(load("creature",
		               R"({"creatures": [{"id": 5, "info": {}}, )" + std::string(row) + R"(, {"id": 6, "info": {}}]})"),
		          "");
		EXPECT_EQ(engine::single<engine::Log>().lines.size(), before + 1) << row;
		EXPECT_EQ(lastLine(), "res/datas/creature.json/creatures/2" + std::string(mistake));
		// The count stays at 2 although the table is loaded again for every case, as each loading
		// replaces the rows of the one before.
		EXPECT_EQ(store.heroes.size(), 2);
		EXPECT_TRUE(store.getHero(5) && store.getHero(6));
	}
}

TEST_F(DesignData, AMistakeTakesAlongAsLittleAsPossible)
{
	// Marks where the log stands now, so that the comparison at the end sees only the lines of the
	// tables below.
	const auto before = engine::single<engine::Log>().lines.size();
	// A bad number, text or object falls back to 0, an empty text or nothing, and the hero stays.
	// Of the two properties the first has no type and is dropped, which leaves only type 5.
	load("creature", R"({"creatures": [{"id": 1, "hp": {}, "name": [], "em_creaturetype": 2.5, "info": {"country": "蜀",
		"quality": 3, "advance": 7, "star": [{"star_level": 1, "properties": [{"value": 2}, {"em_propType": 5}]}]}}]})");
	// A column that should be a list is lost as a whole, while in a list only the bad entry is
	// lost. A stage without drops is skipped, and the same holds for the elite stage.
	load("level", R"({"levels": [{"id": 1, "stardrops1": 5, "stardrops2": [{"value1": "many"}, {"value1": 2}],
		"sublevels": [{"id": 1}, {"id": 2, "drops": []}], "elite_level": {"id": 1}}]})");
	// What is paid or has to be reached never becomes 0.
	load("guild_shop", R"({"shopItems": [{"item": {}, "consume": {"value1": "1O"}}, {"item": {}, "consume": {}}]})");
	// One bad cost makes the whole row unusable, so id 7 gets no entry. In the second row only the
	// bad id is left out, and 8 and 10 remain.
	load("equip_advance", R"({"advances": [{"equip_ids": [7], "costs": [{"value1": 1}, {"value1": 2, "value2": 0.5}]},
		{"equip_ids": [8, "nine", 10], "costs": []}]})");
	load("daily_missions", R"({"daily_missions": [], "valueRewards": [{"value": [], "rewards": []}]})");

	const auto hero = store.getHero(1);
	ASSERT_TRUE(hero);
	EXPECT_EQ(std::tuple(hero->hp, hero->name, hero->em_creaturetype), std::tuple(0, "", 2));
	EXPECT_EQ(std::tuple(hero->info->country, hero->info->quality), std::tuple(0, 3));
	EXPECT_FALSE(hero->info->advance);
	EXPECT_TRUE(sameContent(hero->info->getSingleStar(1)->getProType(), Value::list({5})));
	const auto chapter = store.getCopy(1);
	ASSERT_TRUE(chapter);
	EXPECT_FALSE(chapter->stardrops1 || chapter->levels[1] || chapter->elite_level);
	EXPECT_TRUE(chapter->levels[2] && !chapter->stardrops2[1] && chapter->stardrops2[2]);
	// The offer with the unreadable price is gone, but the next one keeps its position as its
	// number. A price without value1 is no mistake.
	EXPECT_TRUE(!store.GuildShops[1] && store.GuildShops[2]);
	EXPECT_FALSE(store.getequipAdvance(7) || store.getequipAdvance(9));
	EXPECT_TRUE(store.getequipAdvance(8) && store.getequipAdvance(10));
	EXPECT_EQ(store.valueRewards.size(), 0);

	const std::string creature = "res/datas/creature.json/creatures/1/";
	const std::string level = "res/datas/level.json/levels/1/";
	const auto& lines = engine::single<engine::Log>().lines;
	// The lines follow the order in which the rows read their columns, not the order in the JSON:
	// info comes before name here. Whoever changes the order of reading has to change this list.
	EXPECT_EQ(std::vector<std::string>(lines.begin() + static_cast<std::ptrdiff_t>(before), lines.end()),
	          (std::vector<std::string>{
	              creature + "hp: is not a number",
	              creature + "info/advance: is not an object",
	              creature + "info/country: is not a number",
	              creature + "info/star/1/properties/1/em_propType: is missing",
	              creature + "name: is not a text",
	              creature + "em_creaturetype: 2.5 is read as 2",
	              level + "sublevels/1/drops: is missing",
	              level + "stardrops1: is not a list",
	              level + "stardrops2/1/value1: is not a whole number",
	              level + "elite_level/drops: is missing",
	              "res/datas/guild_shop.json/shopItems/1/consume/value1: is not a whole number",
	              "res/datas/equip_advance.json/advances/1/costs/2/value2: is not a whole number",
	              "res/datas/equip_advance.json/advances/1/costs: is incomplete",
	              "res/datas/equip_advance.json/advances/2/equip_ids: is not a whole number from 0 up",
	              "res/datas/daily_missions.json/valueRewards/1/value: is not a whole number",
	          }));
}

TEST_F(DesignData, ValuesWithAClearMeaningAreConverted)
{
	load("creature", R"({"creatures": [{"id": "5", "hp": "0.5", "name": 7, "skill": 8, "info": {}}]})");
	const auto hero = store.getHero(5);
	ASSERT_TRUE(hero);
	// Numbers written as text are read as numbers, and a number in a text column becomes text.
	EXPECT_EQ(std::tuple(hero->id, hero->hp, hero->name), std::tuple(5, 0.5, "7"));
	EXPECT_EQ(hero->skill, 8);
	load("vip", R"({"vips": [{"vip_level": 0, "vip_rights_desc": [], "vip_right": {"raids_level_10times": true}}]})");
	// A switch in a column of counts is taken as 1, but the log mentions it.
	EXPECT_EQ(store.getVip(0)->vip_right->times(EmVipRight::raids_level_10times), 1);
	EXPECT_EQ(lastLine(), "res/datas/vip.json/vips/1/vip_right/raids_level_10times: true is read as 1");
	// A row that is built directly from JSON belongs to no table, so its message starts at the
	// column. Of the three entries "12" is converted and "x" is left out.
	const RelationsDM friends(json(R"({"creature_ids": [15, "12", "x"]})"));
	EXPECT_TRUE(sameContent(friends.getCreature_ids(), Value::list({15, 12})));
	EXPECT_EQ(lastLine(), "creature_ids/3: is not a number");
	load("guide", R"({"guides": [{"id": 1, "steps": [{"complete": 1}]}]})");
	// The other way round, 1 is accepted where a yes or no is expected.
	EXPECT_TRUE(store.getGuide(1)->steps[1]->complete);
}

TEST_F(DesignData, FractionsAndOpenColumnsAreKept)
{
	const auto before = engine::single<engine::Log>().lines.size();
	load("creature", R"({"creatures": [{"id": 1, "hp": 10.5, "hp_percent": 0.05, "attack_magic_percent": 0.1,
		"skill": 3, "info": {"recruit_normal_weight": 0.5}}]})");
	load("level", R"({"levels": [{"id": 1, "sublevels": [{"id": 1, "weight": 0.5, "time": 1.5, "drops": [],
		"star3Condition": {"em_starCondition": 2, "value": 66.6}}]}]})");
	load("skill", R"({"skills": [{"em_skill": 1, "cooling": 1.5, "extValue1": 0.2}]})");
	load("prop_shop", R"({"shopItems": [{"item": {}, "consume": {}, "discount": 0.8}]})");
	load("elf", R"({"levels": [{"id": 1, "time": 0.5}]})");
	load("mission", R"({"missions": [{"id": 1, "auto_accept": true, "to_talks": [], "from_talks": [], "drops": []}]})");

	const auto hero = store.getHero(1);
	EXPECT_EQ(std::tuple(hero->hp, hero->hp_percent, hero->attack_magic_percent), std::tuple(10.5, 0.05, 0.1));
	EXPECT_EQ(hero->info->recruit_normal_weight, 0.5);
	const auto stage = store.getLevel(1);
	EXPECT_EQ(std::tuple(stage->weight, stage->time, stage->star3Condition->value), std::tuple(0.5, 1.5, 66.6));
	// Without a column for the advance, a skill is found under advance 0.
	EXPECT_EQ(store.getSkill(1, 0)->cooling, 1.5);
	EXPECT_EQ(store.getSkill(1, 0)->extValue1, 0.2);
	EXPECT_EQ(store.propshops[1]->discount, 0.8);
	EXPECT_TRUE(store.getElfCopy(1) && store.getMission(1));
	// None of the tables above may cause a message, neither for a fraction nor for the true in
	// auto_accept.
	EXPECT_EQ(engine::single<engine::Log>().lines.size(), before);
}

TEST_F(DesignData, MissingColumnsHaveTheirDefaults)
{
	const DropDM bare(json(R"({"em_properties": 1, "value1": 20})"));
	// A drop without a rate has the rate 1, but a 0 in the table has to stay 0. Testing for zero
	// instead of for the missing column would mix up the two.
	EXPECT_EQ(bare.getRate(), 1);
	EXPECT_EQ(bare.value1, 20);
	EXPECT_EQ(bare.getValue2(), 0);
	EXPECT_EQ(DropDM(DropDM(json(R"({"rate": 0})"))).getRate(), 0);

	const HeroDM hero(json(R"({"skeleton": "zhenluo", "info": {}})"));
	// This skeleton name is replaced by another one when it is read.
	EXPECT_EQ(hero.getSkeleton(), "zhenji");
	EXPECT_EQ(hero.getHp_buff(), 0);
	EXPECT_EQ(hero.getHp_percent(), 0);
	EXPECT_FALSE(hero.info->advance || hero.info->star || hero.info->getSingleStar(1));

	const GuildShopsDM offer(json(R"({"item": {"value1": 3}, "consume": {"value1": 4}})"));
	EXPECT_EQ(offer.getItem()->getValue1(), 3);
	EXPECT_EQ(offer.Consume->value1, 4);
	EXPECT_EQ(offer.getShow(), 1);

	// What a missing list turns into depends on the column: properties here stay empty pointers,
	// while the qualities and the pioneer rewards below are lists that exist.
	EXPECT_FALSE(CimeliaDM(json("{}")).getProperties());
	const BeautyDM beauty(json(R"({"call_costs": []})"));
	EXPECT_TRUE(beauty.getQualities() && beauty.getQualities().size() == 0);
	EXPECT_TRUE(CityKingRewardsDM(json("{}")).getPioneerRewards());
	// When both spellings are present, the one in capitals wins.
	EXPECT_EQ(TreasureBoxDM(json(R"({"ID": 4, "id": 5, "rewards": []})")).getId(), 4);
}

TEST_F(DesignData, NestedRowsAreNumberedByPositionOrId)
{
	// Stages are kept under their own ids, and their drops under positions from 1. Id 12 appears
	// twice, so the later row replaces the earlier one and two stages are left.
	const CopyDM chapter(json(R"({"id": 3, "sublevels": [{"id": 12, "name": "old", "drops": []},
		{"id": 11, "drops": []}, {"id": 12, "name": "new", "drops": [{"value1": 1}, {"value1": 2}]}],
		"stardrops1": [], "elite_level": {"id": 1, "drops": []}})"));
	EXPECT_EQ(chapter.getLevels().size(), 2);
	EXPECT_EQ(chapter.levels[12]->getName(), "new");
	EXPECT_EQ(chapter.levels[12]->drops[2]->value1, 2);
	// Stage ids are not positions, so 1 finds nothing. Positions outside 1 to 2 give no drop
	// either.
	EXPECT_FALSE(chapter.levels[1] || chapter.levels[12]->drops[0] || chapter.levels[12]->drops[3]);
	// The chapter passes its id on to its stages, but the elite stage keeps 0.
	EXPECT_EQ(chapter.levels[11]->getCopyId(), 3);
	EXPECT_EQ(chapter.getElite_level()->copyId, 0);
	// An empty list is present, and only a missing column counts as absent.
	EXPECT_TRUE(chapter.getStardrops1() && !chapter.getStardrops2());
	EXPECT_FALSE(chapter.area);
}

TEST_F(DesignData, StarsAreReadFromBothForms)
{
	const std::string stars = R"([{"star_level": 2, "properties": [{"em_propType": 5, "value": 1},
		{"em_propType": 1}, {"em_propType": 5, "value": 3}]}])";
	// The same stars are given once as a plain list and once as an object with the list in its
	// values.
	for (const std::string& column : {stars, R"({"values": )" + stars + "}"}) {
		const HeroInfoDM info(json(R"({"advance": {"cimelia": [], "values": []}, "star": )" + column + "}"));
		const auto star = info.getSingleStar(2);
		ASSERT_TRUE(star);
		// Type 5 occurs twice. The properties are kept by type, so the later value 3 replaces 1,
		// while the list of types keeps all three entries in their order.
		EXPECT_EQ(star->getProperties()[5]->value, 3);
		EXPECT_TRUE(sameContent(star->getProType(), Value::list({5, 1, 5})));

		// Copies are deep.
		const HeroInfoDM copy(info);
		copy.star[2]->properties[5]->setPropertiesValue(9);
		EXPECT_EQ(star->properties[5]->value, 3);
		// Compares the pointers: equal content in the same object would not be enough.
		EXPECT_NE(copy.advance, info.advance);
	}
}

TEST_F(DesignData, RowsDescribeThemselves)
{
	// Values between 0 and 1 are shares and shown in percent, so 0.055 becomes 5.5%. From 1 on
	// they are plain amounts, and 0 has no percent sign either.
	const std::pair<double, const char*> values[] = {{0.15, "15%"}, {0.055, "5.5%"}, {1, "1"}, {0, "0"}, {250, "250"}};
	for (const auto& [value, text] : values) {
		PropertiesDM bonus;
		bonus.setPropertiesValue(value);
		bonus.setEm_propType(5);
		EXPECT_EQ(bonus.getPropertiesValueString(), text);
		EXPECT_EQ(bonus.getPropertiesDiscString(), "生命+" + std::string(text));
	}

	EquipStonesDM gem(json(R"({"em_equip": 2, "quality": 2, "properties": []})"));
	EXPECT_EQ(gem.getQuality(), 4);
	// The text goes by the kind of equipment, and a kind without one gets the general text. A
	// description that has been set takes precedence over both.
	EXPECT_EQ(gem.getDescription(), LocaleGlobal::GEM_DESCRIPTION_1);
	gem.setEm_equip(6);
	EXPECT_EQ(gem.getDescription(), LocaleGlobal::NODESCRIPTION);
	gem.setDescription("own");
	EXPECT_EQ(gem.getDescription(), "own");
	EXPECT_EQ(PropDM(json("{}")).getDescription(), LocaleGlobal::NODESCRIPTION);

	// The names in the descriptions are looked up in the store, so the heroes have to be loaded
	// first.
	load("creature",
	     R"({"creatures": [{"id": 12, "name": "关羽", "info": {}}, {"id": 15, "name": "张飞", "info": {}}]})");
	const RelationsDM friends(
	    json(R"({"name": "桃园结义", "creature_ids": [0, 12, 99, 15], "country": 0, "em_propType": 5, "value": 0.1})"));
	// The 0 is dropped on reading, but 99 stays among the ids. The description leaves it out, as
	// there is no such hero.
	EXPECT_TRUE(sameContent(friends.getCreature_ids(), Value::list({12, 99, 15})));
	EXPECT_EQ(friends.getRelationDiscribe(),
	          std::pair(std::string("桃园结义"), std::string("关羽、张飞 一同出战,主公生命+10%")));
	// Without heroes the description speaks of the country instead. The value 30 is an amount,
	// where 0.1 above was shown as 10%.
	const RelationsDM country(json(R"({"creature_ids": [], "country": 2, "em_propType": 5, "value": 30})"));
	EXPECT_EQ(country.getRelationDiscribe().second, "所有蜀国英雄 生命+30");
}

TEST_F(DesignData, SortedDropsHaveTheBestAccessoriesAndOneGemOfEachKind)
{
	// For kind 1 the accessories 2 and 4 share the best quality, 5, and accessory 1 is worse.
	// Accessory 3 is the only one of kind 2.
	load("wear", R"({"wears": [
		{"id": 1, "em_wear": 1, "quality": 3, "main_properties": [], "extra_properties": []},
		{"id": 2, "em_wear": 1, "quality": 5, "main_properties": [], "extra_properties": []},
		{"id": 3, "em_wear": 2, "quality": 4, "main_properties": [], "extra_properties": []},
		{"id": 4, "em_wear": 1, "quality": 5, "main_properties": [], "extra_properties": []}]})");
	load("equip_stone", R"({"equip_stones": [{"id": 1, "em_equip": 1, "properties": []},
		{"id": 2, "em_equip": 1, "properties": []}]})");
	const LevelDM stage(json(R"({"drops": [{"em_properties": 1}, {"em_properties": 24, "value1": 1},
		{"em_properties": 23, "value1": 1}, {"em_properties": 5}, {"em_properties": 24, "value1": 2},
		{"em_properties": 24, "value1": 3}, {"em_properties": 24, "value1": 4}, {"em_properties": 23, "value1": 2},
		{"em_properties": 24, "value1": 99}]})"));
	std::string shown;
	for (const auto& drop : stage.getSortedDrops()) {
		shown += std::to_string(drop->em_properties) + ":" + std::to_string(drop->value1) + " ";
	}
	// Ordinary drops come first, then accessories (24), then gems (23). Accessory 2 stays because
	// it is dropped before the equally good 4, and 99 is not in the table. Both gems are for the
	// same equipment, so only the first remains.
	EXPECT_EQ(shown, "1:0 5:0 24:2 24:3 23:1 ");
}

TEST_F(DesignData, SpecialLookUps)
{
	load("pvp_rankInfos", R"({"rankInfos": [{"high_rank": 1, "low_rank": 10, "title": "a", "rewards": []},
		{"high_rank": 11, "low_rank": 100, "title": "b", "rewards": []},
		{"high_rank": 90, "low_rank": 1000000, "title": "c", "rewards": []}]})");
	// The ranges overlap from 90 to 100, and there the later row wins: 95 gives c. Rank 0 lies in
	// no range and gets the last row, while a rank beyond the last range gets none.
	for (const auto& [rank, title] : {std::pair(0, "c"), std::pair(10, "a"), std::pair(50, "b"), std::pair(95, "c")}) {
		EXPECT_EQ(store.getPvpRankInfoByRank(rank)->title, title) << rank;
	}
	EXPECT_FALSE(store.getPvpRankInfoByRank(1000001));

	load("role_level_exp", R"({"levels": [{"level": 1, "exp": 0}, {"level": 2, "exp": 50}]})");
	EXPECT_EQ(store.ROLE_MAX_LEVEL, 2);
	// A level above the table is answered with its last row, but level 0 has none.
	EXPECT_EQ(store.getRoleLevelExpByLevel(80)->exp, 50);
	EXPECT_FALSE(store.getRoleLevelExpByLevel(0));

	load("equip_advance",
	     R"({"advances": [{"equip_ids": [101, 102], "costs": []}, {"equip_ids": [102], "costs": []}]})");
	EXPECT_TRUE(store.getequipAdvance(101));
	// Id 102 is listed in two rows and belongs to the later one, whereas 101 keeps the first.
	EXPECT_NE(store.getequipAdvance(101), store.getequipAdvance(102));

	const std::string offer = R"({"item": {}, "consume": {}, "is_show": )";
	load("prop_shop", R"({"shopItems": [)" + offer + "1}, " + offer + "0}, " + offer + "1}, " + offer + "0}]}");
	const auto added = store.getAllAddPropShops();
	// Only the offers with is_show 0 are returned, under their positions in the whole table and
	// not renumbered.
	EXPECT_TRUE(added.size() == 2 && added[2] && added[4]);

	load("level", R"({"levels": [{"id": 1, "sublevels": [{"id": 7, "drops": []}]},
		{"id": 2, "sublevels": [{"id": 7, "drops": []}, {"id": 8, "drops": []}]}]})");
	// Stage 7 exists in both chapters, and a search without a chapter finds the one of the first.
	// Stage 8 belongs to chapter 2 alone, so asking for it in another chapter gives nothing.
	EXPECT_EQ(store.getLevel(7)->copyId, 1);
	EXPECT_EQ(store.getCopyLevel(2, 8), store.getLevel(8));
	EXPECT_FALSE(store.getCopyLevel(1, 8) || store.getCopyLevel(3, 8) || store.getLevel(9));

	const std::string talks = R"("to_talks": [], "from_talks": [], "drops": [])";
	load("mission", R"({"missions": [{"id": 5, "em_function": [0, 30], )" + talks +
	                    R"(}, {"id": 9, "em_function": [30], )" + talks + R"(}, {"id": 10, )" + talks + "}]}");
	// The 0 is no feature and is left out. Missions 5 and 9 both name 30, and the later one is
	// kept.
	EXPECT_EQ(store.func2Mission, (std::unordered_map<int, int>{{30, 9}}));

	load("propfroms", R"({"propfroms": [{"item": {"emproperties": 8, "value1": 3}, "froms": [{"em_location": 1}]},
		{"item": {"emproperties": 19}, "froms": []}, {"item": {}, "froms": []}]})");
	EXPECT_EQ(lastLine(), "res/datas/propfroms.json/propfroms/3/item/emproperties: is missing");
	// The key joins the kind and value1 with an underscore. Without value1 it is the kind alone,
	// so "19" is found but "8" is not.
	EXPECT_EQ(store.getPropFrom("8_3")->getFroms()[1]["em_location"], 1);
	EXPECT_TRUE(store.getPropFrom("19"));
	EXPECT_FALSE(store.getPropFrom("8"));

	load("style", R"({"styles": [{"id": 1, "relations": [{"id": 4, "creature_ids": [12, 15], "properties": []},
		{"id": 5, "creature_ids": [12], "properties": []}]}]})");
	// Relations are found by their ids here and know the style they belong to. The store also
	// lists them for each hero: 12 takes part in both and 15 only in relation 4.
	EXPECT_EQ(store.getStyle(1)->getSortRelations()[5]->styleId, 1);
	EXPECT_EQ(store.hero_styles[12].size(), 2);
	EXPECT_EQ(store.hero_styles[15][1]->id, 4);
	// Loading a table again replaces its content.
	EXPECT_EQ(store.load("style"), "");
	EXPECT_EQ(store.hero_styles[12].size(), 2);
}

TEST_F(DesignData, RecordsOfThePlayersPossessions)
{
	const HeroRingDM ring(nullptr, 14, 3, {});
	EXPECT_EQ(ring.getPackIndex(), 3);

	// Empty parts between commas are kept, so the position of each flag stays right. Even an empty
	// text gives one empty part.
	const std::pair<const char*, std::vector<std::string>> flags[] = {
	    {"1,0,1", {"1", "0", "1"}}, {"1,,0", {"1", "", "0"}}, {"1,", {"1", ""}}, {"", {""}}};
	for (const auto& [text, list] : flags) {
		EXPECT_EQ(VipRightDM(Value::record({{"siege_treasureboxes_double", text}})).getSiegeTreasuredouble(), list);
	}

	// Each number takes two bytes, the higher one first and with a sign: 1 and 0 make 256, and two
	// bytes FF make -1. The last two bytes are only half a pair and are ignored. The length 10
	// must be given, as the text would otherwise end at its first zero byte.
	EXPECT_EQ(PubModel::decodeTimesInfo(engine::Bytes{std::string("\0\7\0\2\1\0\xFF\xFF\0\0", 10)}),
	          (std::vector<std::pair<int, int>>{{7, 2}, {256, -1}}));
}
