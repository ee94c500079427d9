/*
 * Checks the sheet of a lord's properties and the fight value that follows from it. Some tests
 * build a sheet straight from RoleSources with just the part they are about. Others change the
 * shared player's record by pushes or sample players and let RoleProp build the sheet. A new lord
 * counts 1800, and skills, levels, guild skills and stars are measured by what they add to such a
 * starting point. The last tests decode the records of other players, which must give the same
 * numbers as the player's own record.
 */
#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/rules/Lords.h"
#include "kq/util/Globals.h"
#include "practice/SamplePlayer.h"
#include "practice/Snapshot.h"
#include "tests/player/Player.h"
#include "vtk/dp/PVPRank.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Hero.h"

using engine::Bytes;
using engine::Value;

namespace {

class Role : public PlayerTest {
protected:
	// The base class gets no names, because the list of all tables holds std::string and is only
	// known at run time. The tables are therefore loaded here, after the engine and the player
	// exist.
	Role() : PlayerTest({})
	{
		for (const std::string& table : PubModel::tables()) {
			EXPECT_EQ(design.load(table), "");
		}
	}

	PubModel& design = PubModel::getInstance();
};

Found<PropertiesDM> bonus(int em_propType, double value)
{
	return std::make_shared<PropertiesDM>(
	    Value::record({{"em_propType", em_propType}, {"value", value}, {"em_propGroup", 0}}));
}

} // namespace

TEST_F(Role, FightValuesFollowFromTheSheet)
{
	zkLevelCreatureVO sheet;
	EXPECT_EQ(sheet.getFightValue(), 0);
	for (const auto& [em_propType, value] : {std::pair(EMPropType::HP, 100.0),
	                                         {EMPropType::HP_PERCENT, 0.1},
	                                         {EMPropType::ATTACK_PHYSICS, 20},
	                                         {EMPropType::ATTACK_PHYSICS_PERCENT, 0.05},
	                                         {EMPropType::DEFENCE_PHYSICS, 10},
	                                         {EMPropType::HURT_RATE, 0.2},
	                                         {EMPropType::LUCKY, 2},
	                                         {25, 1000}}) {
		sheet.setEmPropAdd(em_propType, value);
	}
	// Luck and the like are entered as levels, which level2Rate turns into chances. It runs once,
	// after the last value is set and before the fight value is asked for.
	sheet.level2Rate();
	EXPECT_EQ(sheet.getFightValue(), 716);

	zkLevelCreatureVO lord;
	lord.hp = 100;
	zkLevelCreatureVO spirit;
	spirit.add({{EMPropType::HP, 50}, {EMPropType::HP_PERCENT, 0.1}, {EMPropType::LUCKY, 20}});
	spirit.level2Rate();
	// A level is worth 1 / 20000, so 20 levels give a chance of 0.001.
	EXPECT_EQ(spirit.lucky, 0.001);
	EXPECT_EQ(lord.getProtossFightValue(spirit), 230);
}

TEST_F(Role, NewLordsOnlyHaveTheirLevel)
{
	const RolePropertiesVO lord(RoleSources{.name = "刘备", .em_roleType = EMRoleType::FEMALE});
	EXPECT_EQ(lord.fightValue, 1800);
	EXPECT_EQ(lord.levelCreature.attack_magic, 36);
	EXPECT_EQ(lord.levelCreature.defence_physics, 24);
	EXPECT_EQ(lord.hp, 120);
	EXPECT_EQ(lord.levelCreature.skeleton, "woman");
	EXPECT_TRUE(lord.attacks.empty());
	// One state for each skill stays disabled until the skill is learned. A learned one has 0 in
	// its place, as in the next test.
	EXPECT_EQ(lord.disableStates, (std::vector{32, 33, 34, 35, 36, 37}));
	EXPECT_TRUE(lord.hasSkillNotLearned);
}

TEST_F(Role, SkillsStrengthenTheirAttacks)
{
	// The first skill has the levels 3 and 0; the third advance of the second one is missing. Old records may have a
	// fifth advance, which doesn't count any more.
	const Value skills = Bytes{std::string("\3\0\x64\x64\7\5\x64\1", 8) + "\x64\x64"};
	// Here 0x64 means not learned. The 7 is the fifth advance of the first skill and must not
	// appear in any sum below.
	const RolePropertiesVO lord(RoleSources{.skills = lords::decodeLevelSkillDMs(skills)});
	// Each learned advance counts 27 for every level from 0 on, so the levels 3, 0, 5 and 1 give 4
	// + 1 + 6 + 2 = 13 steps, or 351.
	EXPECT_EQ(lord.fightValue, 1800 + 27 * (4 + 1 + 6 + 2));
	// The first advance at level 3 gives 40 + 80 + 120 + 160, the second at level 0 gives 80.
	EXPECT_EQ(lord.attacks.at("skill_1").attack_physics, 40 + 80 + 120 + 160 + 80);
	EXPECT_EQ(lord.attacks.size(), 2);
	// The animation is named after the highest advance learned, counted from 1, even if a lower
	// one was left out as with the second skill.
	EXPECT_EQ(lord.stateAnimations, (std::map<int, std::string>{{32, "skill_1_2"}, {33, "skill_2_3"}}));
	EXPECT_EQ(lord.disableStates, (std::vector{0, 0, 34, 35, 36, 37}));
}

TEST_F(Role, SpecialPropertiesAreLevelsAndChances)
{
	const auto costume = std::make_shared<HeroFashionDM>();
	costume->properties.append(bonus(EMPropType::LUCKY, 180.5));
	costume->properties.append(bonus(EMPropType::LUCKY_PERCENT, 0.1));
	const RolePropertiesVO lord(RoleSources{.heroFashions = {costume}});
	// 180.5 / 20000 = 0.009025. The 10 percent are kept as a property of their own and don't raise
	// this chance.
	EXPECT_DOUBLE_EQ(lord.levelCreature.lucky, 0.009025);
	// The level is cut to a whole number here, while the costume's own share below keeps its
	// fraction.
	EXPECT_EQ(lord.getRoleProp(EMPropType::LUCKY), 180);
	EXPECT_EQ(lord.getRoleProp(EMPropType::LUCKY_PERCENT), 0.1);
	EXPECT_EQ(lord.rolePropertiesVO_heroFashion.lucky, 180.5);
}

TEST_F(Role, BeautiesAddTheirBonusForEachLingering)
{
	const auto row = std::make_shared<BeautyDM>();
	// The times of a tier are its own size, not a running total. Of 7 lingerings, 5 fill the first
	// tier and 2 go to the second; of 70, only 5 + 10 count.
	for (const auto& [times, value] : {std::pair(5, 10), {10, 100}}) {
		const auto tier = std::make_shared<BeautyQualityDM>();
		tier->maxtimes = times;
		tier->properties.append(bonus(EMPropType::HIT, value));
		row->qualities.append(tier);
	}
	const auto hits = [&row](const packed::Beauty& record) {
		const RolePropertiesVO lord(RoleSources{.beauties = {std::make_shared<LevelBeautyDM>(row, 1, record)}});
		return lord.getRoleProp(EMPropType::HIT);
	};
	EXPECT_EQ(hits({.lingerTimes = 7, .called = 1}), 5 * 10 + 2 * 100);
	EXPECT_EQ(hits({.lingerTimes = 70, .called = 1}), 5 * 10 + 10 * 100);
	// A beauty who wasn't called adds nothing, however often she lingered.
	EXPECT_EQ(hits({.lingerTimes = 7}), 0);
}

TEST_F(Role, TheSheetFollowsTheRecord)
{
	player.pushUpdateLevel(1);
	const RolePropertiesVO& lord = RoleProp::getRoleProperties();
	EXPECT_EQ(lord.fightValue, 1800);
	// The sheet for level 1 is out of date after this push, so it is asked for again instead of
	// read through the earlier reference.
	player.pushUpdateLevel(2);
	EXPECT_EQ(RoleProp::getRoleProperties().fightValue, 1800 + 450);

	// Guild skills count as long as the player is in the guild.
	InteractGuild::getInstance().SetUserGuild(Value::record({{"properties", Bytes{{EMPropType::HP, 3}}}}));
	// The guild's skills stay set while only the guild id changes, from none to 9 and back. Three
	// levels of HP add 3 * 60 to the 150 that the lord has at level 2.
	for (const auto& [guild_id, skills] : {std::pair(0, 0), {9, 3 * 60}, {0, 0}}) {
		player.pushUpdateGuild_id(guild_id);
		EXPECT_EQ(RoleProp::getRoleProperties().hp, 150 + skills);
	}

	player.updateUser(practice::samplePlayer(60, design).toValue(0));
	LineUp team = player.getLineUp();
	const double all = RoleProp::getRoleProperties().fightValue;
	// The team is a copy, so emptying its first place leaves the player's own line-up as it was.
	// The exchange hands over the heroes of that place for their value in the same step.
	const double first = LineUp::fightValue(std::exchange(team.places[0], {}));
	// A missing place may cost the lord more than the heroes' own value, so this is a bound and
	// not an equation.
	EXPECT_LE(RoleProp::getPropretiesVOByUsedHeros(team).fightValue, all - std::floor(first));
}

// The server counts from what it tells other players, the client from the player's record.
TEST_F(Role, BothEndsGetTheSameFightValue)
{
	for (int level = 1; level <= design.ROLE_MAX_LEVEL; ++level) {
		SCOPED_TRACE(level);
		practice::PlayerRecord record = practice::busyPlayer(level, design, 0);
		// The lingering grows with the level, so the rounds cover tiers that are hardly begun as
		// well as later ones.
		for (packed::Beauty& beauty : record.beauty) {
			beauty.lingerTimes = level;
		}
		player.updateUser(record.toValue(0));
		const RolePropertiesVO& lord = RoleProp::getRoleProperties();
		// This sheet is built only from the snapshot, as for a stranger, and doesn't touch the
		// shared player.
		const RolePropertiesVO seen(lords::decodeRole(PVPRank(practice::snapshotOf(record))));
		EXPECT_EQ(lord.fightValue, player.user->fightValue);
		EXPECT_EQ(lord.protossFightValue, seen.protossFightValue);
		// Comparing type by type tells which property differs, which the fight value alone would
		// hide.
		for (const int type : EMPropType::ems()) {
			EXPECT_EQ(lord.getRoleProp(type), seen.getRoleProp(type)) << type;
		}
	}
}

TEST_F(Role, StarsOnlyCountIfTheEditionHasThem)
{
	constexpr int famous = 101;
	player.user->usedHeroes = player.user->heroes =
	    pack(std::vector<packed::Hero>{{.id = famous, .em_heroQuality = EMHeroQuality::ORANGE, .owned = 1}});
	const double before = RoleProp::getRoleProperties().getRoleProp(EMPropType::ATTACK_PHYSICS);
	player.pushNoticeUserOneHeroStarChange(famous, 1);
	player.pushNoticeUserOneHeroStarChange(famous, 2);
	EXPECT_EQ(player.getHeroStarsInfo(), (std::map<int, int>{{famous, 2}}));
	// The second star keeps the 60 of the first and adds 120, although the record only holds the
	// number 2.
	EXPECT_EQ(RoleProp::getRoleProperties().getRoleProp(EMPropType::ATTACK_PHYSICS), before + 60 + 120);
	// The stars stay in the record, but with this switch they count nothing, and the old value
	// must come back exactly.
	globals().SKIP_RELATIONCS = true;
	const RolePropertiesVO withoutStars = RoleProp::getPropretiesVOByUsedHeros(player.getLineUp());
	EXPECT_EQ(withoutStars.getRoleProp(EMPropType::ATTACK_PHYSICS), before);
}

TEST_F(Role, OpponentsAreCountedWithoutThePlayer)
{
	player.updateUser(practice::samplePlayer(80, design).toValue(0));
	const Value beauties = Bytes{std::string("\xff\0\2\1\0\3\1", 7)};
	const PVPRank stranger(Value::record({{"user_id", 5}, {"user_level", 1}, {"user_beautyData", beauties}}));
	const RolePropertiesVO opponent = RoleProp::userRankInfo2RolePropertiesVO(stranger);
	// The player himself is at level 80, so an attack in this sheet would have come from his
	// record.
	EXPECT_TRUE(opponent.attacks.empty());
	const auto decoded = lords::getOppBeauties(beauties);
	// Only beauty 1 comes out of these bytes; the 0xff at their start gives none and doesn't
	// disturb what follows.
	ASSERT_EQ(decoded.size(), 1);
	EXPECT_EQ(decoded.at(1)->lingerTimes, 3);
	EXPECT_EQ(decoded.at(1)->emQuality, EMHeroQuality::ORANGE);
	EXPECT_EQ(lords::getRankBeauties(Bytes{std::string("\1\0\3\4", 4)}).at(1)->emQuality, EMHeroQuality::PURPLE);
}

TEST_F(Role, HeroesFightAtTheirLordsSide)
{
	player.updateUser(practice::samplePlayer(80, design).toValue(0));
	const std::vector<FighterRecord> partners = RoleProp::getPartners();
	ASSERT_EQ(partners.size(), 3);
	const LevelHeroDM& hero = *player.getLineUp().places[0].main;
	const FighterRecord& fighter = partners[0];
	EXPECT_EQ(fighter.levelCreature.name, hero.name());
	EXPECT_EQ(fighter.levelCreature.state, "monster");
	EXPECT_EQ(fighter.levelCreature.attack_physics, hero.properties.attack_physics);
	EXPECT_EQ(fighter.skillName, hero.heroDM->info->skill);
	// The helpers count, also for other players.
	EXPECT_GT(fighter.fightValue, 2 * hero.getHeroFightValue());
	// The same sample player, now seen as an opponent through a snapshot, must bring partners of
	// the same strength.
	const auto others = RoleProp::getOppPartners(PVPRank(practice::snapshotOf(practice::samplePlayer(80, design))));
	ASSERT_EQ(others.size(), 3);
	EXPECT_EQ(others[0].fightValue, fighter.fightValue);
}
