#pragma once

#include "vtk/dp/SearchTeamData.h"

// One of the player's exploration teams: lists of three beauties, three main heroes and nine partner heroes, where 0
// is an empty slot. Screens edit the lists that the getters give.
class SearchTeamVO : public SearchTeamData {
public:
	explicit SearchTeamVO(const engine::Value& record);

	// These take the servers' byte strings.
	void setBattleBeautys(const engine::Value& bytes);
	void setBattleMainHeroes(const engine::Value& bytes);
	void setBattleAffilicateHeroes(const engine::Value& bytes);
};
