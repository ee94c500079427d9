/*
 * Turns the server's records of tour teams into line-ups, names and cards. decodeTourTeams() sorts
 * the records by team number, and the other functions look up a team's ids among the player's own
 * beauties and heroes each time they need them. A lookup can come back null, which stands for an
 * empty place from there on.
 */
#include "kq/layer/tours/TourTeam.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractUser.h"
#include "vtk/pub/PubDesignGlobal.h"

using engine::Value;

namespace {

constexpr int placeCount = 3;

BeautyPtr beautyAt(const SearchTeamVO& team, int place)
{
	return InteractUser::getInstance().getLevelBeautyDMById(team.battleBeautys[place].toInt());
}

HeroPtr heroWithId(const Value& id)
{
	return InteractUser::getInstance().getLevelHeroDMById(id.toInt());
}

} // namespace

TourTeams decodeTourTeams(const Value& searchTeams)
{
	TourTeams teams(PubDesignGlobal::SEARCH_TOUR_MAX_NUM);
	for (const Value& record : searchTeams.items()) {
		const auto number = record["teamIndex"].integer();
		// The number is checked before it becomes an index. Team 3 goes to teams[2], and if a
		// number comes twice, the later record wins.
		if (number >= 1 && number <= std::ssize(teams)) {
			teams[number - 1] = std::make_shared<SearchTeamVO>(record);
		}
	}
	return teams;
}

std::string nameOf(const SearchTeamVO& team)
{
	const BeautyPtr leader = beautyAt(team, 1);
	return leader ? leader->beautyDM->name : "";
}

LineUp lineUpOf(const SearchTeamVO& team)
{
	LineUp lineUp;
	for (int place = 1; place <= placeCount; ++place) {
		LineUp::Place& heroes = lineUp.places[place - 1];
		heroes.main = heroWithId(team.battleMainHeroes[place]);
		for (int partner = 1; partner <= placeCount; ++partner) {
			// The team keeps the partners of all places in one list that counts from 1, the
			// line-up keeps them per place and counts from 0.
			const int number = TeamSlot{place, partner}.partnerNumber();
			heroes.partners[partner - 1] = heroWithId(team.battleAffilicateHeroes[number]);
		}
	}
	return lineUp;
}

void showMembers(engine::Node& screen, const std::string& panel, const SearchTeamVO& team)
{
	std::vector<engine::NodePtr> cards;
	for (int place = 1; place <= placeCount; ++place) {
		const BeautyPtr beauty = beautyAt(team, place);
		// A null card keeps the place: with no beauty in place 3, the first hero still lands in
		// panel 4.
		cards.push_back(beauty ? LevelBeautyDMUnit::create(*beauty) : nullptr);
	}
	// The loop runs over a member of the temporary line-up, which therefore lives until the loop
	// ends.
	for (const LineUp::Place& place : lineUpOf(team).places) {
		cards.push_back(place.main ? LevelHeroDMUnit::create(*place.main) : nullptr);
	}
	showCards(screen, panel, 1, cards);
}

void showCards(engine::Node& screen, const std::string& panel, int first, const std::vector<engine::NodePtr>& cards)
{
	for (int number = first; const engine::NodePtr& card : cards) {
		engine::Widget& holder = engine::control(screen, panel + std::to_string(number++));
		// Emptied even if there is no card, so a member who has left the team disappears.
		holder.removeAllChildren();
		if (card) {
			Unit::showIn(holder, card);
		}
	}
}
