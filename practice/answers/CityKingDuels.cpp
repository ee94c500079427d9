#include "practice/answers/CityKingDuels.h"

#include "kq/rules/Duelists.h"
#include "practice/Guilds.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/answers/GuildWars.h"
#include "vtk/dp/GCLDCityData.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMStriveGroupType.h"
#include "vtk/em/EMStriveMatchResultType.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/Fight.h"
#include "host/FightSetup.h"

#include <algorithm>
#include <limits>

namespace practice {

namespace {

int groupOf(const Player& member)
{
	switch (member.membership.guildJob) {
	case EMGuildMemberJob::president: return EMStriveGroupType::HUIZHANG_BATTLE;
	case EMGuildMemberJob::governor:
	case EMGuildMemberJob::zhongjun: return EMStriveGroupType::ZHUJIANG_BATTLE;
	case EMGuildMemberJob::xianfeng: return EMStriveGroupType::XIANFENG_BATTLE;
	default: return EMStriveGroupType::CHENGYUAN_BATTLE;
	}
}

Troop troopOf(const Player& player)
{
	const auto role = opponentFrom(GCLDCityData(snapshotOf(player)));
	return ::troopOf(role.record, role.partners);
}

int resultOf(const Player& red, const Player& blue, engine::Random& dice)
{
	constexpr int limit = PubDesignGlobal::CITY_KING_FIGHT_TIME;
	Fight fight({.own = troopOf(red), .waves = {troopOf(blue)}, .timeLimit = limit},
	            dice.whole(0, std::numeric_limits<int>::max()));
	fight.setAutomatic(true);
	for (int seconds = 0; seconds <= limit; ++seconds) {
		for (const FightEvent& event : fight.advance(1)) {
			switch (event.kind) {
			case FightEvent::Kind::Won: return EMStriveMatchResultType::MATCH_SUCCESS;
			case FightEvent::Kind::Lost: return EMStriveMatchResultType::MATCH_FAILURE;
			case FightEvent::Kind::TimeUp: return EMStriveMatchResultType::MATCH_DRAW;
			default: break;
			}
		}
	}
	return EMStriveMatchResultType::MATCH_DRAW;
}

} // namespace

std::vector<Player*> membersThere(const World& world, int guild_id)
{
	std::vector<Player*> members = membersOf(world, guild_id);
	std::erase_if(members,
	              [](const Player* member) { return !isInSquare(*member, EMGameSceneType::BATTLE_STRIVE_SCENE); });
	return members;
}

std::vector<CityKingDuel> pairUp(World& world, const CityKingMatch& match)
{
	std::vector<CityKingDuel> duels;
	if (match.red == 0 || match.blue == 0) {
		return duels;
	}
	const auto red = membersThere(world, match.red);
	const auto blue = membersThere(world, match.blue);
	const auto inGroup = [&world](std::vector<Player*> members, int em_striveGroupType) {
		std::erase_if(members, [=](const Player* member) { return groupOf(*member) != em_striveGroupType; });
		world.server.dice.shuffle(members);
		return members;
	};
	const auto duellist = [](const std::vector<Player*>& members, std::size_t place) {
		if (place >= members.size()) {
			return Duellist();
		}
		const Player& member = *members[place];
		return Duellist{.user_id = member.id, .guildJob = member.membership.guildJob, .hasClient = member.hasClient()};
	};
	for (const int em_striveGroupType : EMStriveGroupType::ems()) {
		const auto reds = inGroup(red, em_striveGroupType);
		const auto blues = inGroup(blue, em_striveGroupType);
		for (std::size_t place = 0; place < std::max(reds.size(), blues.size()); ++place) {
			duels.push_back({em_striveGroupType, duellist(reds, place), duellist(blues, place)});
		}
	}
	return duels;
}

void fightOut(World& world, CityKingWar& war, int most)
{
	const Players& players = world.server.players;
	for (CityKingMatch& match : war.matches) {
		for (CityKingDuel& duel : match.duels) {
			if (duel.red.hasClient || duel.blue.hasClient || duel.winner() != CityKingDuel::undecided) {
				continue;
			}
			if (most-- == 0) {
				return;
			}
			const Player& red = *players.withId(duel.red.user_id);
			const Player& blue = *players.withId(duel.blue.user_id);
			duel.enter(false, resultOf(red, blue, world.server.dice));
		}
	}
}

} // namespace practice
