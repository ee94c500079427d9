#pragma once

#include "host/FightPlan.h"

#include <cstddef>

// The opponents who are still to come.
class FightWaves {
public:
	explicit FightWaves(const FightPlan& plan);

	void add(const Troop& troop) { waves.push_back(troop); }
	void noMoreOpponents() { asksForOpponents = false; }
	void callOff();

	// Null if nobody is there yet.
	const Troop* next();
	bool areOver() const;
	bool mayAsk() const { return asksForOpponents; }

	// The number of the latest wave, from 1, and how many are known.
	int number() const { return static_cast<int>(came); }
	int count() const { return static_cast<int>(waves.size()); }

private:
	std::vector<Troop> waves;
	std::size_t round;
	double growth;
	bool asksForOpponents;
	std::size_t came = 0;
};
