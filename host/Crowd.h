#pragma once

#include "host/Party.h"

#include <list>

// The other players on a street, who stroll about.
class Crowd {
public:
	explicit Crowd(Street& street) : street(street) {}

	// Does nothing if the player is there already.
	void add(const Citizen& player);
	// Null if nobody has this id.
	Party* find(int id);
	void remove(int id);
	void advance(double elapsed);
	void setOpacity(double opacity);

private:
	struct Stroller {
		Party party;
		engine::Point goal; // where the player stands or is going to
		double rest;        // until the next walk, in seconds
	};

	engine::Point freePlace() const;
	engine::Point nextGoal() const;

	Street& street;
	std::list<Stroller> strollers;
};
