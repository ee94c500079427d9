#pragma once

#include "vtk/dp/SearchTeamData.h"

// An exploration team of the player, with lists of three beauties, three main heroes and nine partner heroes. Empty
// slots are 0. Screens edit the lists that the getters return.
class SearchTeamVO : public SearchTeamData {
public:
	explicit SearchTeamVO(const engine::Value& record = {});
	// The copy has lists of its own.
	SearchTeamVO(const SearchTeamVO& other);

	// These decode the byte strings that the server sends.
	void setBattleBeautys(const engine::Value& bytes);
	void setBattleMainHeroes(const engine::Value& bytes);
	void setBattleAffilicateHeroes(const engine::Value& bytes);
};
