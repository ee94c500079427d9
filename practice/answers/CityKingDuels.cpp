#include "practice/answers/CityKingDuels.h"

#include "practice/Guilds.h"
#include "practice/Server.h"
#include "practice/answers/GuildWars.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMStriveGroupType.h"
#include "vtk/em/EMStriveMatchResultType.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace practice {

namespace {

int groupOf(const Player* member)
{
	switch (member ? member->membership.guildJob : EMGuildMemberJob::no_job) {
	case EMGuildMemberJob::president: return EMStriveGroupType::HUIZHANG_BATTLE;
	case EMGuildMemberJob::governor:
	case EMGuildMemberJob::zhongjun: return EMStriveGroupType::ZHUJIANG_BATTLE;
	case EMGuildMemberJob::xianfeng: return EMStriveGroupType::XIANFENG_BATTLE;
	default: return EMStriveGroupType::CHENGYUAN_BATTLE;
	}
}

Duellist duellistOf(const Player* member)
{
	return member ? Duellist{.user_id = member->id,
	                         .guildJob = member->membership.guildJob,
	                         .hasClient = member->hasClient()}
	              : Duellist();
}

struct Contender {
	const Player* player;
	// The logarithm of his fight value, because fights depend on how many times stronger one side is.
	double strength;
};

// Takes the opponent whose strength is closest out of those who wait. Null if there is none.
const Player* takeClosest(std::vector<Contender>& waiting, const Contender& to)
{
	const auto closest = std::ranges::min_element(waiting, {}, [&to](const Contender& other) {
		return std::pair(other.player->guild_id == to.player->guild_id, std::abs(other.strength - to.strength));
	});
	if (closest == waiting.end() || closest->player->guild_id == to.player->guild_id) {
		return nullptr;
	}
	const Player* const opponent = closest->player;
	waiting.erase(closest);
	return opponent;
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
	std::vector<Contender> waiting;
	for (const int guild_id : {match.red, match.blue}) {
		for (const Player* member : membersThere(world, guild_id)) {
			// Nobody is equally strong each time, so the rounds of a match bring different opponents.
			constexpr double luck = 0.5;
			waiting.push_back({member, std::log2(1.0 + member->fightValue()) + luck * world.server.dice.real()});
		}
	}
	// Those whom somebody plays choose first. The others do so in any order, since it gives their guild an advantage.
	world.server.dice.shuffle(waiting);
	std::ranges::stable_partition(waiting, &Player::hasClient, &Contender::player);
	while (!waiting.empty()) {
		const Contender next = waiting.front();
		waiting.erase(waiting.begin());
		const Player* red = next.player;
		const Player* blue = takeClosest(waiting, next);
		if (red->guild_id != match.red) {
			std::swap(red, blue);
		}
		// The higher post names the duel.
		duels.push_back({std::min(groupOf(red), groupOf(blue)), duellistOf(red), duellistOf(blue)});
	}
	std::ranges::stable_sort(duels, {}, &CityKingDuel::em_striveGroupType);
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
			const double chance = PubDesignGlobal::pvp_win_rate(players.withId(duel.red.user_id)->fightValue(),
			                                                    players.withId(duel.blue.user_id)->fightValue());
			const bool won = world.server.dice.real() < chance;
			duel.enter(false, won ? EMStriveMatchResultType::MATCH_SUCCESS : EMStriveMatchResultType::MATCH_FAILURE);
		}
	}
}

} // namespace practice
