#pragma once

#include "kq/dm/Found.h"
#include "kq/dp/SearchTeamVO.h"
#include "kq/vo/LineUp.h"

#include "engine/Node.h"

#include <string>
#include <vector>

// The teams of beauties and heroes that the player sends on caravan tours, as several screens show them.

// The four teams by their numbers. Those that the server hasn't sent are null.
using TourTeams = std::vector<Found<SearchTeamVO>>;
TourTeams decodeTourTeams(const engine::Value& searchTeams);

// A team is called after the beauty in its first place. Empty if the player doesn't own her.
std::string nameOf(const SearchTeamVO& team);
// The heroes whom the player still owns.
LineUp lineUpOf(const SearchTeamVO& team);

// Shows the beauties and the main heroes in six panels, whose names are the given one and a number.
void showMembers(engine::Node& screen, const std::string& panel, const SearchTeamVO& team);
// Shows cards in panels from the first number on. Empty places have no card.
void showCards(engine::Node& screen, const std::string& panel, int first, const std::vector<engine::NodePtr>& cards);
