/*
 * Turns the packed fields of a lord's record into objects of the game. The decoders unpack a field
 * into entries, look up the design's rows by id where they need them, and join both; entries whose
 * row isn't found are left out, so a result can be shorter than its data. decodeRole() calls the
 * decoders and gathers their results as RoleSources. fighterOf() and fightersOf() then make
 * fighters of the main heroes. Nothing is kept between calls.
 */
#include "kq/rules/Lords.h"

#include "kq/dm/EquipDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/model/PubModel.h"
#include "vtk/Record.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMSkill.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/OtherBeauty.h"
#include "vtk/packed/Partner.h"
#include "vtk/packed/RankBeauty.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/StarSpirit.h"
#include "vtk/packed/Wear.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Log.h"

#include <ranges>

using engine::Value;
using Design = PubDesignGlobal;

namespace {

// Shared by both layouts of beauty data. The type parameter tells how to unpack the entries, and
// `qualityOf` supplies the quality, which not both callers read from the entry.
template <class Record>
std::map<int, Found<LevelBeautyDM>> calledBeauties(const Value& bytes, auto qualityOf)
{
	std::map<int, Found<LevelBeautyDM>> beauties;
	for (const Record& record : unpack<Record>(bytes)) {
		if (const auto row = PubModel::getInstance().getBeauty(record.id)) {
			// These entries describe beauties that the lord has, so they are marked as called.
			// Fields not named here keep their defaults.
			const packed::Beauty beauty{
			    .id = record.id, .em_heroQuality = qualityOf(record), .lingerTimes = record.lingerTimes, .called = 1};
			beauties[record.id] = std::make_shared<LevelBeautyDM>(row, record.id, beauty);
		}
	}
	return beauties;
}

} // namespace

// Fills the main heroes first and then the partners. Places whose hero is missing or unknown stay
// empty, so users must check them, as fightersOf() does.
LineUp lords::decodeLineUp(const Value& usedHeroes, const Value& partners)
{
	const PubModel& design = PubModel::getInstance();
	LineUp team;
	for (const auto& main : unpack<packed::Hero>(usedHeroes, Design::MAX_USED_HERO_COUNT)) {
		if (const auto row = design.getHero(main.id)) {
			// Numbers of places start at 1 and the array at 0, so number 1 goes to index 0.
			team.places[main.number - 1].main = std::make_shared<LevelHeroDM>(row, main.number, main);
		}
	}
	for (const auto& partner : unpack<packed::Partner>(partners, Design::AFFILIATE_HERO_TOTAL_NUM)) {
		if (const auto row = design.getHero(partner.id)) {
			// A partner's entry is shorter than a hero's, so a full record is made up around its
			// id and quality. The experience of 1 isn't the real one.
			const packed::Hero record{
			    .id = partner.id, .exp = 1, .fragments = 1, .em_heroQuality = partner.em_heroQuality, .owned = 1};
			const auto hero = std::make_shared<LevelHeroDM>(row, 1, record);
			// Replaces the level after construction, because the made-up experience can't tell it.
			hero->level = partner.level;
			team.partner(partner.number) = hero;
		}
	}
	return team;
}

// Maps the id of a hero to his stars. No row is looked up, so ids unknown to the design stay in
// the map.
std::map<int, int> lords::getHeroStarsInfoByData(const Value& heroStars)
{
	std::map<int, int> stars;
	for (const auto& record : unpack<packed::HeroStars>(heroStars)) {
		stars[record.id] = record.stars;
	}
	return stars;
}

std::map<int, LevelProtossDM> lords::getProtossInfoByData(const Value& starSpirits)
{
	std::map<int, LevelProtossDM> spirits;
	for (const packed::StarSpirit& record : unpack<packed::StarSpirit>(starSpirits)) {
		if (const auto row = PubModel::getInstance().getProtoss(record.id)) {
			// Keyed by the id of the spirit; a later entry with the same id replaces an earlier
			// one.
			spirits[record.id] = {row, record.level};
		}
	}
	return spirits;
}

// Makes one element for each pair of skill and advance that has a row. The list is flat, so the
// position in it doesn't tell the number of the skill.
std::vector<LevelSkillDM> lords::decodeLevelSkillDMs(const Value& skills)
{
	std::vector<LevelSkillDM> decoded;
	for (const auto& record : unpack<packed::Skill>(skills, EMSkill::SKILL4)) {
		for (int advance = 0; const int level : record.levels) {
			// The position of a level in the entry is its advance, starting at 0. The counter
			// moves on even if no row is found, so the third level always belongs to advance 2.
			if (const auto row = PubModel::getInstance().getSkill(record.number, advance++)) {
				// Records mark a skill that isn't learned with another value than the game does,
				// so it is translated here. Such skills stay in the list.
				decoded.push_back({row, level == LevelSkillDM::notLearnedInRecords ? LevelSkillDM::notLearned : level});
			}
		}
	}
	return decoded;
}

// Returns the pieces without gaps for empty slots. Each piece is given its slot's number, since
// the index in the list can't replace it.
std::vector<Found<LevelEquipDM>> lords::getUsedEquipsByData(const Value& usedEquips, const Value& equipEnchantments)
{
	// The last slot is for a transformation ring.
	constexpr int slots = Design::MAX_USED_EQUIP_PACK_NUM - 1;
	std::vector<Found<LevelEquipDM>> equips;
	for (const auto& slot : unpack<packed::Slot>(usedEquips, slots)) {
		// Only equipment is wanted, and the id of another kind would be looked up in the wrong
		// table.
		if (slot.em_properties != EMProperties::EQUIP) {
			continue;
		}
		if (const auto row = PubModel::getInstance().getEquip(slot.id)) {
			// Enchantments are stored apart from the pieces and belong to slots, so they are
			// fetched by the number of the slot and not by the piece's id.
			equips.push_back(std::make_shared<LevelEquipDM>(
			    row, slot.number, slot, unpackAt<packed::Enchantments>(equipEnchantments, slot.number)));
		} else {
			engine::log("equipDM is nil, id=[" + std::to_string(slot.id) + "]");
		}
	}
	return equips;
}

std::map<int, Found<WashedWearDM>> lords::decodeWashedWearsByData(const Value& bytes)
{
	std::map<int, Found<WashedWearDM>> wears;
	for (const auto& record : unpack<packed::Wear>(bytes)) {
		if (const auto row = PubModel::getInstance().getWear(record.id)) {
			// The key is the number of the place and not the id of the wear, so each place holds
			// at most one.
			wears[record.number] = std::make_shared<WashedWearDM>(row, record.number, record.extras);
		}
	}
	return wears;
}

std::vector<Found<HeroFashionDM>> lords::getHeroFashionsByData(const Value& heroFashions)
{
	std::vector<Found<HeroFashionDM>> fashions;
	for (const packed::Id& record : unpack<packed::Id>(heroFashions)) {
		if (const auto row = PubModel::getInstance().getHeroFashionById(record.id)) {
			// Adds the design's row itself, as an entry holds nothing but the id.
			fashions.push_back(row);
		}
	}
	return fashions;
}

// The caller says how many places to read. Each cimelia keeps the number of its place and its
// total experience.
std::vector<Found<LevelCimeliaDM>> lords::decodeCimelias(const Value& cimelias, int places)
{
	std::vector<Found<LevelCimeliaDM>> decoded;
	for (const auto& place : unpack<packed::Cimelia>(cimelias, places)) {
		if (const auto row = PubModel::getInstance().getCimelia(place.id)) {
			decoded.push_back(std::make_shared<LevelCimeliaDM>(row, place.number, place.exp));
		}
	}
	return decoded;
}

// Every beauty counts as orange here, whatever the entry says; getRankBeauties() takes the quality
// from the entry instead.
std::map<int, Found<LevelBeautyDM>> lords::getOppBeauties(const Value& beautyData)
{
	return calledBeauties<packed::OtherBeauty>(beautyData, [](const auto&) { return EMHeroQuality::ORANGE; });
}

std::map<int, Found<LevelBeautyDM>> lords::getRankBeauties(const Value& beautyData)
{
	return calledBeauties<packed::RankBeauty>(beautyData, [](const auto& record) { return record.em_heroQuality; });
}

std::vector<packed::Entry<packed::GuildSkill>> lords::decodeGuildProperties(const Value& properties)
{
	constexpr int GUILD_SKILL_NUM = 5;
	// Returns the entries as they are unpacked, without looking up any rows.
	return unpack<packed::GuildSkill>(properties, GUILD_SKILL_NUM);
}

// `isRank` must fit the source of the record, because the beauties are unpacked in a different
// layout for each.
RoleSources lords::decodeRole(const Record& record, bool isRank)
{
	const auto beauties = (isRank ? getRankBeauties : getOppBeauties)(record.field("user_beautyData"));
	// This is only a view of the map. `beauties` has to live until the list below is copied from
	// it, in the order of the ids.
	const auto called = std::views::values(beauties);
	return {.name = record.field("user_name").text(),
	        .em_roleType = record.field("user_em_roleType").toInt(),
	        .level = record.field("user_level").toInt(),
	        .team = decodeLineUp(record.field("user_usedHeroes"), record.field("user_affilicateHeroes")),
	        .heroStars = getHeroStarsInfoByData(record.field("heroStars")),
	        .protoss = getProtossInfoByData(record.field("starSpirits")),
	        .skills = decodeLevelSkillDMs(record.field("user_skills")),
	        .equips = getUsedEquipsByData(record.field("user_usedEquips"), record.field("user_equipEnchantments")),
	        .wears = decodeWashedWearsByData(record.field("user_usedWears")),
	        .heroFashions = getHeroFashionsByData(record.field("user_heroFashions")),
	        .cimelias = decodeCimelias(record.field("user_usedCimelias"), Design::MAX_CIMELIA_USED_NUM),
	        .beauties = {called.begin(), called.end()},
	        .styles = unpackIds<packed::Id>(record.field("user_styleData")),
	        .guildSkills = decodeGuildProperties(record.field("user_guild_properties"))};
}

// Combines a hero's properties with what a fight needs to show him: name, skeleton, skill and
// quality.
FighterRecord lords::fighterOf(const LevelHeroDM& hero)
{
	// A copy, so the conversion in the next step leaves the hero's own properties as they are.
	zkLevelCreatureVO sheet = hero.properties;
	sheet.level2Rate();
	sheet.name = hero.name();
	sheet.skeleton = hero.skeleton();
	sheet.state = "monster";
	// The fight value comes from the hero and not from the converted sheet. fightersOf() replaces
	// it later.
	return {.levelCreature = sheet,
	        .skillName = hero.heroDM->info->skill,
	        .quality = hero.qualityLevel,
	        .fightValue = hero.getHeroFightValue()};
}

// Only places with a main hero give a fighter, so the second fighter may stand at the third place.
std::vector<FighterRecord> lords::fightersOf(const LineUp& team)
{
	std::vector<FighterRecord> fighters;
	for (const LineUp::Place& place : team.places) {
		if (place.main) {
			fighters.push_back(fighterOf(*place.main));
			// Overwrites the value of the hero alone with that of his whole place.
			fighters.back().fightValue = LineUp::fightValue(place);
		}
	}
	return fighters;
}
