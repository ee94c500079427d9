/*
 * Gathers everything that makes up a lord's strength into RoleSources and lets RolePropertiesVO
 * compute the result. For the player, the sources come from the live record and the guild; for
 * others, they are decoded from a record of the server. The player's own result is held in a
 * Derived inside a single shared RoleProp, while the other calculations are made anew on each
 * call.
 */
#include "kq/interact/player/RoleProp.h"

#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/rules/Lords.h"

#include "engine/Single.h"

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

} // namespace

// The list names what the result depends on and has to match what sourcesOfPlayer reads: a source
// added there but not here could change without the result following. The guild's skills are not
// part of the player's record, so a function supplies them.
RoleProp::RoleProp()
    : role({&User::name, &User::em_roleType, &User::level, &User::heroes, &User::usedHeroes, &User::affiliateHeros,
            &User::heroStars, &User::starSpirits, &User::skills, &User::usedEquips, &User::equipEnchantments,
            &User::usedWears, &User::heroFashions, &User::usedCimelias, &User::beauty, &User::hero_style,
            &User::guild_id, [](const User&) { return InteractGuild::getInstance().guildSkills(); }},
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
	// Only the team is replaced; level, equipment, skills and the rest stay the player's own, so
	// two teams can be compared on equal terms.
	sources.team = team;
	return RolePropertiesVO(sources);
}

RolePropertiesVO RoleProp::userRankInfo2RolePropertiesVO(const Record& record, bool isRank)
{
	RoleSources sources = lords::decodeRole(record, isRank);
	const InteractUser& player = InteractUser::getInstance();
	if (record.field("user_id") == player.record().id) {
		// The player is listed as well. The partners of the record may be out of date.
		for (std::size_t place = 0; place < sources.team.places.size(); ++place) {
			// Only the partners are taken from the live line-up; the rest of each place stays as
			// the record has it. Both teams are read by the same index, so the player's line-up
			// needs at least as many places as the record's.
			sources.team.places[place].partners = player.getLineUp().places[place].partners;
		}
	}
	return RolePropertiesVO(sources);
}

std::vector<FighterRecord> RoleProp::getPartners()
{
	return lords::fightersOf(InteractUser::getInstance().getLineUp());
}

std::vector<FighterRecord> RoleProp::getOppPartners(const Record& record)
{
	return lords::fightersOf(
	    lords::decodeLineUp(record.field("user_usedHeroes"), record.field("user_affilicateHeroes")));
}
