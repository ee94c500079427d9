/*
 * Carries a war from pairing to final places as plain data. beginTurn adds the matches of a turn,
 * duels put into them from outside get their results through enter, closeRound turns these into
 * points, and endTurn names the winners from whom the next beginTurn makes its pairs. Guilds are
 * known by id, with 0 for an empty place. Their order in the short list decides both first pairs
 * and ties, so it must stay fixed during a war.
 */
#include "practice/answers/CityKingWar.h"

#include "kq/rules/CityKing.h"
#include "vtk/em/EMStriveBattleMatchType.h"
#include "vtk/em/EMStriveMatchResultType.h"

#include <algorithm>

namespace practice {

namespace {

using Result = EMStriveMatchResultType;

constexpr int brackets[] = {EMStriveBattleMatchType::CHAMPION_MATCH, EMStriveBattleMatchType::ELITE_MATCH};

// The places in a bracket that meet in its first turn, so that the best ones meet last.
std::vector<std::pair<int, int>> firstPairs(int turns)
{
	// Each step gives every place the opponent that brings the sum to last + 1. Three turns lead
	// from (1,2) through (1,4) (2,3) to (1,8) (4,5) (2,7) (3,6), so 1 and 2 can't meet before the
	// third turn.
	std::vector<std::pair<int, int>> pairs{{1, 2}};
	for (int turn = 2; turn <= turns; ++turn) {
		const int last = 1 << turn;
		std::vector<std::pair<int, int>> more;
		for (const auto& [one, other] : pairs) {
			more.emplace_back(one, last + 1 - one);
			more.emplace_back(other, last + 1 - other);
		}
		pairs = std::move(more);
	}
	return pairs;
}

// The match must be decided. If the winner had no opponent, this is 0, which the next turn takes
// as an empty place.
int loserOf(const CityKingMatch& match)
{
	return match.winner == match.red ? match.blue : match.red;
}

} // namespace

void CityKingDuel::enter(bool isBlue, int em_striveMatchResultType)
{
	Duellist& side = isBlue ? blue : red;
	Duellist& other = isBlue ? red : blue;
	if (side.result != Duellist::unknown) {
		return;
	}
	side.result = em_striveMatchResultType;
	// One report settles the duel if the opponent has no client. Between two clients it stays
	// undecided until both have a result.
	if (!other.hasClient) {
		other.result = Result::MATCH_SUCCESS - em_striveMatchResultType;
	}
}

void CityKingDuel::close()
{
	// A side that has a result keeps it, since enter ignores the second one.
	if (red.hasClient) {
		enter(false, Result::MATCH_FAILURE);
	}
	if (blue.hasClient) {
		enter(true, Result::MATCH_FAILURE);
	}
}

int CityKingDuel::winner() const
{
	if (red.user_id == 0 || blue.user_id == 0) {
		return red.user_id + blue.user_id;
	}
	if (red.result == Duellist::unknown || blue.result == Duellist::unknown) {
		return undecided;
	}
	return red.result == blue.result ? 0 : red.result > blue.result ? red.user_id : blue.user_id;
}

int CityKingMatch::pointsOf(bool isBlue) const
{
	return static_cast<int>(std::ranges::count_if(
	    duels, [=](const CityKingDuel& duel) { return duel.winner() == (isBlue ? duel.blue : duel.red).user_id; }));
}

void CityKingMatch::closeRound()
{
	std::ranges::for_each(duels, &CityKingDuel::close);
	redScore += pointsOf(false);
	blueScore += pointsOf(true);
}

bool CityKingWar::has(int guild) const
{
	return std::ranges::count(guilds, guild, &CityKingGuild::id) > 0;
}

std::string CityKingWar::nameOf(int guild) const
{
	return has(guild) ? guilds[rankOf(guild) - 1].name : "";
}

int CityKingWar::turns() const
{
	return cityKing::turnsOf(EMStriveBattleMatchType::CHAMPION_MATCH, static_cast<int>(guilds.size()));
}

int CityKingWar::turnsOf(const CityKingMatch& match) const
{
	return cityKing::turnsOf(match.em_striveBattleMatchType, static_cast<int>(guilds.size()));
}

void CityKingWar::beginTurn(int turn)
{
	const auto before = matches;
	for (const int bracket : brackets) {
		const int turns = cityKing::turnsOf(bracket, static_cast<int>(guilds.size()));
		int group = 0;
		const auto add = [&](int red, int blue) {
			const int unopposed = red == 0 || blue == 0 ? red + blue : 0;
			matches.push_back({.em_striveBattleMatchType = bracket,
			                   .turn = turn,
			                   .group = ++group,
			                   .red = red,
			                   .blue = blue,
			                   .winner = unopposed});
		};
		if (turn > turns) {
			continue;
		}
		if (turn == 1) {
			// The second bracket begins behind the first, at place bracketSize + 1 of the short
			// list. Places past the end of the list stay empty.
			const std::size_t offset = bracket == brackets[0] ? 0 : cityKing::bracketSize;
			const auto at = [&](int place) {
				return offset + place <= guilds.size() ? guilds[offset + place - 1].id : 0;
			};
			for (const auto& [one, other] : firstPairs(turns)) {
				add(at(one), at(other));
			}
			continue;
		}
		std::vector<CityKingMatch> last;
		std::ranges::copy_if(before, std::back_inserter(last), [&](const CityKingMatch& match) {
			return match.em_striveBattleMatchType == bracket && match.turn == turn - 1;
		});
		// The guilds of a block still play for the same places. Its winners go on to the better half of them.
		const std::size_t block = last.size() >> (turn - 2);
		// With eight guilds, turn 2 has one block of four matches: winners meet in two new ones,
		// losers in two more. Turn 3 has two blocks of two, which bring the final, then the
		// matches for third, fifth and seventh place. The next turn and places rely on this order.
		for (std::size_t start = 0; start < last.size(); start += block) {
			for (std::size_t i = start; i < start + block; i += 2) {
				add(last[i].winner, last[i + 1].winner);
			}
			for (std::size_t i = start; i < start + block; i += 2) {
				add(loserOf(last[i]), loserOf(last[i + 1]));
			}
		}
	}
}

void CityKingWar::endTurn(int turn)
{
	for (CityKingMatch& match : matches) {
		if (match.turn != turn) {
			continue;
		}
		const bool redIsBetter = match.redScore == match.blueScore ? rankOf(match.red) < rankOf(match.blue)
		                                                           : match.redScore > match.blueScore;
		match.winner = match.blue == 0 || (match.red > 0 && redIsBetter) ? match.red : match.blue;
	}
}

CityKingMatch* CityKingWar::matchOf(int guild)
{
	// Turns are appended in order, so the search from the end finds the latest match. The pointer
	// may become invalid when beginTurn adds more.
	const auto latest =
	    std::find_if(matches.rbegin(), matches.rend(), [=](const CityKingMatch& match) { return match.has(guild); });
	return latest == matches.rend() ? nullptr : &*latest;
}

std::vector<CityKingGuild> CityKingWar::places() const
{
	std::vector<CityKingGuild> places;
	for (const int bracket : brackets) {
		for (const CityKingMatch& match : matches) {
			if (match.em_striveBattleMatchType != bracket || match.turn != turnsOf(match)) {
				continue;
			}
			// The matches of the last turn already stand in the order of the places they decide,
			// so no sorting is needed.
			for (const int guild : {match.winner, loserOf(match)}) {
				if (guild > 0) {
					places.push_back(guilds[rankOf(guild) - 1]);
				}
			}
		}
	}
	return places;
}

int CityKingWar::rankOf(int guild) const
{
	return static_cast<int>(std::ranges::find(guilds, guild, &CityKingGuild::id) - guilds.begin()) + 1;
}

} // namespace practice
