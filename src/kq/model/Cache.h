#pragma once

#include "engine/Single.h"
#include "engine/Value.h"

#include <array>

// Keeps values of a request until its reply is there: the request carries the number of the place, the reply brings it
// back. A place is taken anew after a hundred further values.
class Cache {
public:
	static Cache& getInstance() { return engine::single<Cache>(); }

	// The number of the place, from 1.
	int push(engine::Value value);
	// Empties the place. None where nothing waits.
	engine::Value pop(const engine::Value& place);

private:
	std::array<engine::Value, 100> places;
	int _cacheindex = 0;
};
