#pragma once

#include "host/Party.h"

#include <vector>

// The other players in the city, who stroll about.
class Crowd {
public:
	explicit Crowd(Street& street) : street(street) {}

	// Does nothing if the player is there already.
	void add(const Citizen& player);
	// Null if nobody has this id.
	Party* find(int id);
	void advance(double elapsed);
	void setOpacity(double opacity);

private:
	struct Stroller {
		Party party;
		double rest; // until the next walk, in seconds
	};

	Street& street;
	std::vector<Stroller> strollers;
};
