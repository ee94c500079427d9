#pragma once

#include <array>
#include <cstdint>
#include <map>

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

// The players who look for company on a tour.
struct Invitations {
	// Their ids, and when each of them has asked.
	std::map<int, std::int64_t> open;
	// When a lord without a client asks next.
	std::int64_t nextAt = 0;
};

} // namespace practice
