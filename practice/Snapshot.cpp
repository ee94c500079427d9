/*
 * Turns the record of a player into what other clients get to see of him. snapshotOf builds the
 * full form for rankings and fights, and walkerRecord a short one for the city. Invented opponents
 * go through snapshotOf like real players, and propertiesOf reads a snapshot back, so the fight
 * value rests on the same data that others receive.
 */
#include "practice/Snapshot.h"

#include "kq/rules/Levels.h"
#include "kq/rules/Lords.h"
#include "practice/SamplePlayer.h"
#include "practice/Server.h"
#include "vtk/dp/PVPRank.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/Enchantments.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/OtherBeauty.h"
#include "vtk/packed/Partner.h"
#include "vtk/packed/Skill.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/StarSpirit.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

// Other clients don't know the player's heroes, so the partners come with their levels and qualities.
Value partnersOf(const PlayerRecord& player)
{
	std::vector<packed::Partner> partners;
	for (const packed::HeroId& partner : player.affiliateHeros) {
		// A partner that isn't among the heroes still gets an entry, an empty one, so the others
		// keep their places in the list.
		const auto hero = std::ranges::find(player.heroes, partner.id, &packed::Hero::id);
		partners.push_back(hero == player.heroes.end()
		                       ? packed::Partner()
		                       : packed::Partner{hero->id, Utils::getHeroLevelByExp(hero->exp, hero->em_heroQuality),
		                                         hero->em_heroQuality});
	}
	return pack(partners);
}

Value beautiesOf(const PlayerRecord& player)
{
	std::vector<packed::OtherBeauty> called;
	for (const packed::Beauty& beauty : player.beauty) {
		if (beauty.called) {
			called.push_back({beauty.id, beauty.lingerTimes});
		}
	}
	return pack(called);
}

} // namespace

Value snapshotOf(const PlayerRecord& player)
{
	// Used for players without a guild, whatever their membership still holds.
	static const Numbered<packed::GuildSkill> noSkills;
	// The keys are field names that the receiver expects, so their uneven spelling has to stay, as
	// in user_affilicateHeroes.
	return Value::record({{"user_id", player.id},
	                      {"user_name", player.name},
	                      {"user_level", player.level},
	                      {"user_em_roleType", player.em_roleType},
	                      {"user_vip", player.vip},
	                      {"user_skills", pack(player.skills)},
	                      {"user_usedHeroes", pack(player.usedHeroes)},
	                      {"user_affilicateHeroes", partnersOf(player)},
	                      {"user_usedEquips", pack(player.usedEquips)},
	                      {"user_equipEnchantments", pack(player.equipEnchantments)},
	                      {"user_usedWears", pack(player.usedWears)},
	                      {"user_usedCimelias", pack(player.usedCimelias)},
	                      {"user_heroFashions", pack(player.heroFashions)},
	                      {"usedheroFashion", player.usedheroFashion},
	                      {"user_beautyData", beautiesOf(player)},
	                      {"user_styleData", pack(player.hero_style)},
	                      {"user_guild_properties", pack(player.guild_id > 0 ? player.membership.skills : noSkills)},
	                      {"heroStars", pack(player.heroStars)},
	                      {"starSpirits", pack(player.starSpirits)}});
}

Value walkerRecord(const PlayerRecord& player)
{
	// Only the first star spirit counts, and the size is checked first because an empty list has
	// no first element. The client gets just 1 or 0.
	const bool hasSpirit = player.starSpirits.size() > 0 && player.starSpirits.begin()->level > 0;
	return Value::record({{"user_id", player.id},
	                      {"user_name", player.name},
	                      {"user_level", player.level},
	                      {"user_em_roleType", player.em_roleType},
	                      {"user_vip", player.vip},
	                      {"user_beautyFollowerId", player.beauty_follower},
	                      {"user_heroRingHeroId", player.usedheroFashion},
	                      {"user_starSpiritId", hasSpirit ? 1 : 0}});
}

Value strangerFor(Player& player, int level)
{
	// Callers may pass a level outside the range: 0 becomes 1 and 130 becomes 100.
	PlayerRecord stranger = samplePlayer(std::clamp(level, 1, 100), player.design());
	// Chosen before the name, because freeName depends on it.
	stranger.em_roleType = player.server.dice.whole(0, 1) ? EMRoleType::MALE : EMRoleType::FEMALE;
	stranger.name = player.server.players.freeName(stranger.em_roleType);
	return snapshotOf(stranger);
}

RolePropertiesVO propertiesOf(const PlayerRecord& player)
{
	// Builds a whole snapshot at each call and keeps nothing, so a changed record counts at once,
	// but calls in a long loop add up.
	return RolePropertiesVO(lords::decodeRole(PVPRank(snapshotOf(player))));
}

int fightValueOf(const PlayerRecord& player)
{
	// The cast cuts a fraction off instead of rounding it.
	return static_cast<int>(propertiesOf(player).fightValue);
}

} // namespace practice
