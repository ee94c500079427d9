/*
 * Derives the schedule of the war from the number of guilds. turnsOf() gives the length of a
 * bracket, turnOn() maps pages to turns with it, and the remaining page functions build on
 * turnOn() for the bracket of the champions, which therefore decides which pages exist.
 */
#include "kq/rules/CityKing.h"

#include "vtk/em/EMStriveBattleMatchType.h"

#include <algorithm>

namespace {

constexpr int champions = EMStriveBattleMatchType::CHAMPION_MATCH;

} // namespace

int cityKing::turnsOf(int em_striveBattleMatchType, int guilds)
{
	const bool isElite = em_striveBattleMatchType != champions;
	// The elite gets the guilds beyond the first eight: of 12 guilds 4 play there, which takes 2
	// turns.
	const int inBracket = isElite ? guilds - bracketSize : guilds;
	if (inBracket <= 2) {
		return isElite && inBracket <= 0 ? 0 : 1;
	}
	return inBracket <= 4 ? 2 : 3;
}

int cityKing::placeOf(int em_striveBattleMatchType, int group)
{
	// Groups count from 1. Group 2 of the champions decides places 3 and 4, and group 1 of the
	// elite 9 and 10.
	return (em_striveBattleMatchType == champions ? 0 : bracketSize) + 2 * group - 1;
}

int cityKing::turnOn(Page page, int em_striveBattleMatchType, int guilds)
{
	const int last = turnsOf(em_striveBattleMatchType, guilds);
	if (page == Page::FinalFight) {
		return last;
	}
	const int turn = static_cast<int>(page) - static_cast<int>(Page::ShortList);
	// With 2 turns, the champions' second one is only on the final page, while the elite's is on
	// the second page as well.
	const bool isListed = em_striveBattleMatchType == champions ? turn < last : turn <= last;
	return isListed ? turn : 0;
}

bool cityKing::hasPage(Page page, int guilds)
{
	return page == Page::ShortList || turnOn(page, champions, guilds) > 0;
}

bool cityKing::isOpen(Page page, int guilds, int turn)
{
	// A page that is left out has turn 0 and passes this test, so hasPage() must be asked too.
	return turn <= turnsOf(champions, guilds) && turnOn(page, champions, guilds) <= turn;
}

cityKing::Page cityKing::firstPage(int guilds, int turn)
{
	constexpr Page fights[] = {Page::FirstFight, Page::SecondFight, Page::FinalFight};
	const auto current =
	    std::ranges::find_if(fights, [=](Page page) { return turn > 0 && turnOn(page, champions, guilds) == turn; });
	return current == std::end(fights) ? Page::ShortList : *current;
}
