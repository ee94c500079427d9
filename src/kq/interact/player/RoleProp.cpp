#include "kq/interact/player/RoleProp.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "vtk/packed/Id.h"

#include "engine/Single.h"

#include <ranges>

namespace {

RoleSources sourcesOfPlayer()
{
	const InteractUser& player = InteractUser::getInstance();
	const User& user = player.record();
	return {.name = user.name,
	        .em_roleType = user.em_roleType,
	        .level = user.level,
	        .team = player.getLineUp(),
	        .heroStars = player.getHeroStarsInfo(),
	        .protoss = player.getProtossInfo(),
	        .skills = player.getLevelSkillDMs(),
	        .equips = player.getUsedEquips(),
	        .wears = player.getUsedWears(),
	        .heroFashions = player.getHeroFashions(),
	        .cimelias = player.getUsedCimelias(),
	        .beauties = player.getAllLevelBeautyDMs(),
	        .styles = player.getHeroStyle(),
	        // The membership stays when the player leaves the guild.
	        .guildSkills =
	            user.guild_id > 0 ? InteractGuild::getInstance().getGuildProperties() : InteractGuild::GuildSkills()};
}

std::vector<FighterRecord> fightersOf(const LineUp& team)
{
	std::vector<FighterRecord> fighters;
	for (const LineUp::Place& place : team.places) {
		if (place.main) {
			fighters.push_back(RoleProp::getFighter(*place.main));
			fighters.back().fightValue = LineUp::fightValue(place);
		}
	}
	return fighters;
}

} // namespace

RoleProp::RoleProp()
    : role({&User::name, &User::em_roleType, &User::level, &User::heroes, &User::usedHeroes, &User::affiliateHeros,
            &User::heroStars, &User::starSpirits, &User::skills, &User::usedEquips, &User::equipEnchantments,
            &User::usedWears, &User::heroFashions, &User::usedCimelias, &User::beauty, &User::hero_style,
            &User::guild_id,
            [](const User&) -> const engine::Value& { return InteractGuild::getInstance().guildSkills(); }},
           [](const User&) { return RolePropertiesVO(sourcesOfPlayer()); })
{
}

const RolePropertiesVO& RoleProp::getRoleProperties()
{
	return engine::single<RoleProp>().role.of(InteractUser::getInstance().record());
}

RolePropertiesVO RoleProp::getPropretiesVOByUsedHeros(const LineUp& team)
{
	RoleSources sources = sourcesOfPlayer();
	sources.team = team;
	return RolePropertiesVO(sources);
}

RolePropertiesVO RoleProp::userRankInfo2RolePropertiesVO(const Record& record, bool isRank)
{
	RoleSources sources = decodeRole(record, isRank);
	const InteractUser& player = InteractUser::getInstance();
	if (record.field("user_id") == player.record().id) {
		// The player is listed as well. The partners of the record may be out of date.
		for (std::size_t place = 0; place < sources.team.places.size(); ++place) {
			sources.team.places[place].partners = player.getLineUp().places[place].partners;
		}
	}
	return RolePropertiesVO(sources);
}

RoleSources RoleProp::decodeRole(const Record& record, bool isRank)
{
	const auto beauties = isRank ? PlayerBeauties::getRankBeauties(record.field("user_beautyData"))
	                             : PlayerBeauties::getOppBeauties(record.field("user_beautyData"));
	const auto called = std::views::values(beauties);
	return {.name = record.field("user_name").text(),
	        .em_roleType = static_cast<int>(record.field("user_em_roleType").integer()),
	        .level = static_cast<int>(record.field("user_level").integer()),
	        .team = PlayerHeroes::decodeLineUp(record.field("user_usedHeroes"), record.field("user_affilicateHeroes")),
	        .heroStars = PlayerHeroes::getHeroStarsInfoByData(record.field("heroStars")),
	        .protoss = PlayerProtoss::getProtossInfoByData(record.field("starSpirits")),
	        .skills = PlayerSkills::decodeLevelSkillDMs(record.field("user_skills")),
	        .equips = PlayerItems::getUsedEquipsByData(record.field("user_usedEquips"),
	                                                   record.field("user_equipEnchantments")),
	        .wears = PlayerWears::decodeWashedWearsByData(record.field("user_usedWears")),
	        .heroFashions = PlayerWears::getHeroFashionsByData(record.field("user_heroFashions")),
	        .cimelias = PlayerCimelias::decodeCimelias(record.field("user_usedCimelias")),
	        .beauties = {called.begin(), called.end()},
	        .styles = unpackIds<packed::Id>(record.field("user_styleData")),
	        .guildSkills = InteractGuild::decodeGuildProperties(record.field("user_guild_properties"))};
}

FighterRecord RoleProp::getFighter(const LevelHeroDM& hero)
{
	zkLevelCreatureVO sheet = hero.properties;
	sheet.level2Rate();
	sheet.name = hero.name();
	sheet.skeleton = hero.skeleton();
	sheet.state = "monster";
	return {.levelCreature = sheet,
	        .skillName = hero.heroDM->info->skill,
	        .quality = hero.qualityLevel,
	        .fightValue = hero.getHeroFightValue()};
}

std::vector<FighterRecord> RoleProp::getPartners()
{
	return fightersOf(InteractUser::getInstance().getLineUp());
}

std::vector<FighterRecord> RoleProp::getOppPartners(const Record& record)
{
	return fightersOf(
	    PlayerHeroes::decodeLineUp(record.field("user_usedHeroes"), record.field("user_affilicateHeroes")));
}
