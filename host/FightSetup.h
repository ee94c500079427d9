#pragma once

#include "host/FightPlan.h"

#include <string>
#include <vector>

// Turns what the client hands over into the warriors of a fight. res/fights.json, which tools/fights.py writes,
// describes the opponents of each stage and the effects of the skills.

// The opponents of a stage, level after level. Nobody comes in unknown levels, so that they are never won.
FightPlan planOf(const std::vector<std::string>& levels);

// What the leader of a stage says when the player meets him for the first time.
struct FightScript {
	int id;
	std::string words;
};
std::vector<FightScript> scriptsOf(const std::vector<std::string>& levels);

// Where a level takes place: a picture in texture/stage/.
std::string placeOf(const std::string& level);

// A lord, followed by his heroes.
Troop troopOf(const RoleRecord& lord, const std::vector<FighterRecord>& heroes);

// A lord without equipment or training, for fights before the player has one.
RoleRecord untrainedLord(std::string name, std::string skeleton);
