#pragma once

#include <array>

namespace practice {

// The members of a tour team by their ids. Empty places are 0.
struct TourTeam {
	std::array<int, 3> beauties{};
	std::array<int, 3> mainHeroes{};
	// Three for each main hero.
	std::array<int, 9> partners{};
};

// The teams that a player has set up.
struct TourTeams {
	std::array<TourTeam, 4> all;
	// Who has joined the tour that is being prepared: the id of a player, or 0.
	int companion = 0;
};

} // namespace practice
