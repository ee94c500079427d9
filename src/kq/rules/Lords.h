#pragma once

#include "kq/vo/RolePropertiesVO.h"

class Record;

// How strong a lord is. Records hold what he owns as byte strings, from which these functions make heroes, equipment
// and so on; what has no design row is left out.
namespace lords {

// The partners of other lords come with their levels and qualities.
LineUp decodeLineUp(const engine::Value& usedHeroes, const engine::Value& partners);
// The stars of heroes by their ids.
std::map<int, int> getHeroStarsInfoByData(const engine::Value& heroStars);
// The star spirits by their ids.
std::map<int, LevelProtossDM> getProtossInfoByData(const engine::Value& starSpirits);
// All advances of all skills, also those that the lord hasn't learned.
std::vector<LevelSkillDM> decodeLevelSkillDMs(const engine::Value& skills);
std::vector<Found<LevelEquipDM>> getUsedEquipsByData(const engine::Value& usedEquips,
                                                     const engine::Value& equipEnchantments);
// Accessories by their places or, if the lord wears them, by their kinds (EMWear).
std::map<int, Found<WashedWearDM>> decodeWashedWearsByData(const engine::Value& wears);
std::vector<Found<HeroFashionDM>> getHeroFashionsByData(const engine::Value& heroFashions);
std::vector<Found<LevelCimeliaDM>> decodeCimelias(const engine::Value& cimelias, int places);
// The beauties whom another lord has called, by their ids. Rankings pack them in another way.
std::map<int, Found<LevelBeautyDM>> getOppBeauties(const engine::Value& beautyData);
std::map<int, Found<LevelBeautyDM>> getRankBeauties(const engine::Value& beautyData);
std::vector<packed::Entry<packed::GuildSkill>> decodeGuildProperties(const engine::Value& properties);

// Everything that a record such as PVPRank or GCLDCityData tells about another lord. `isRank` is for records of
// rankings (RankUserVO).
RoleSources decodeRole(const Record& record, bool isRank = false);

// A hero as he fights alone.
FighterRecord fighterOf(const LevelHeroDM& hero);
// The main heroes of a team as they fight beside their lord.
std::vector<FighterRecord> fightersOf(const LineUp& team);

} // namespace lords
