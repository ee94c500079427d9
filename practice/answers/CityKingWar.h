#pragma once

#include <string>
#include <vector>

// The course of a war for the city king, without players and without a clock. See kq/rules/CityKing.h for its brackets.
namespace practice {

// A guild on the short list of the siege of the capital. The names stay when the guild is dismissed.
struct CityKingGuild {
	int id = 0;
	std::string name;
	int user_id_admin = 0;
	std::string user_name_admin;
	int em_roleType = 0;
	int fashion = 0;
};

// Somebody who stands in for his guild, or nobody.
struct Duellist {
	static constexpr int unknown = -1;

	int user_id = 0;
	int guildJob = 0;
	// What his client has reported (EMStriveMatchResultType). Players without a client have the opposite result of
	// their opponent.
	int result = unknown;
	bool hasClient = false;
	// Whether he has left the square for the duel.
	bool isFighting = false;
};

struct CityKingDuel {
	static constexpr int undecided = -1;

	int em_striveGroupType = 0;
	Duellist red;
	Duellist blue;

	// Only the first result of a side counts.
	void enter(bool isBlue, int em_striveMatchResultType);
	// Missing results are defeats.
	void close();
	// The id of the winner, or 0 for a draw. Each side fights a copy of the other, so both can have won: then it is a
	// draw. Who has no opponent wins at once.
	int winner() const;
};

struct CityKingMatch {
	int em_striveBattleMatchType = 0;
	int turn = 0;
	int group = 0;
	// The ids of the guilds, or 0.
	int red = 0;
	int blue = 0;
	// The duels won in all rounds.
	int redScore = 0;
	int blueScore = 0;
	int winner = 0;
	// Those of the latest round.
	std::vector<CityKingDuel> duels;

	bool has(int guild) const { return guild > 0 && (red == guild || blue == guild); }
	int pointsOf(bool isBlue) const;
	// Adds the points of the latest round to the scores.
	void closeRound();
};

struct CityKingWar {
	static constexpr int rounds = 3; // in each turn

	std::vector<CityKingGuild> guilds; // the best one of the siege first
	std::vector<CityKingMatch> matches;

	bool has(int guild) const;
	// "" if the guild isn't on the short list.
	std::string nameOf(int guild) const;
	int turns() const;
	// Adds the matches of a turn. Those of the turn before must have winners.
	void beginTurn(int turn);
	// Decides the matches of a turn. With equal scores, the guild that was better in the siege wins.
	void endTurn(int turn);

	// The latest match of a guild, or null if it isn't on the short list.
	CityKingMatch* matchOf(int guild);
	int turnsOf(const CityKingMatch& match) const;
	// The best one first, once the last turn has ended.
	std::vector<CityKingGuild> places() const;

private:
	int rankOf(int guild) const;
};

} // namespace practice
