#pragma once

// The war for the city king is a knock-out of up to 16 guilds. The best eight of the siege of the capital play for the
// places 1 to 8 in the bracket of the champions, and the others for the places below in that of the elite
// (EMStriveBattleMatchType).
//
// In each turn winners meet winners and losers meet losers, so every guild plays in every turn of its bracket. A match
// of the last turn decides two neighbouring places.
namespace cityKing {

inline constexpr int bracketSize = 8;

// How many turns a bracket needs if so many guilds take part in the war. The elite has none if it has no guilds.
int turnsOf(int em_striveBattleMatchType, int guilds);
// The better one of the two places that a match of the last turn decides.
int placeOf(int em_striveBattleMatchType, int group);

// The pages on which players see the matches.
enum class Page { ShortList = 1, FirstFight, SecondFight, FinalFight };

// The turn whose matches of a bracket are on the page, or 0 for none. A small bracket ends early: its last turn is on
// the page of the finals and, for the elite, on that of the turn itself.
int turnOn(Page page, int em_striveBattleMatchType, int guilds);
// Small wars leave out pages.
bool hasPage(Page page, int guilds);
// Pages of later turns can't be opened yet. `turn` is the current one, or 0 before the first one.
bool isOpen(Page page, int guilds, int turn);
// The page with which players begin.
Page firstPage(int guilds, int turn);

} // namespace cityKing
