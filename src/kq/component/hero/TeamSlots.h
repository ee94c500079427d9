#pragma once

#include "kq/component/hero/HeroesSelect.h"

#include <functional>
#include <map>
#include <vector>

// The three main heroes of a team, on the screens from which fights start. The layout has a slot for each:
//
//	{"name": "Panel_Hero_#", "repeat": 3, "style": "teamSlot"}

// Shows the heroes of the battle team and follows every change. A tap opens the formation with the tapped place
// selected. There the player can start the fight, too:
//
//	showBattleTeam(*this, {.onFight = [this] { fight(); }});
void showBattleTeam(engine::Node& screen, TeamFight fight);

// Shows another player's heroes, with their stars by id. The names of their slots end in "_P". A tap on a hero calls
// the function with his place in the list.
void showOtherTeam(engine::Node& screen, const std::vector<HeroPtr>& heroes, const std::map<int, int>& stars,
                   std::function<void(int place)> onTap);
