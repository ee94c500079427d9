#pragma once

#include "engine/Single.h"
#include "engine/Value.h"

#include <array>

// Stores values of a request until the reply comes: the request sends the number of the place, and the reply returns
// it. Each place is overwritten after a hundred further values.
class Cache {
public:
	static Cache& getInstance() { return engine::single<Cache>(); }

	// Returns the number of the place, from 1.
	int push(engine::Value value);
	// Takes the value out of the place; none if there is nothing.
	engine::Value pop(const engine::Value& place);

private:
	std::array<engine::Value, 100> places;
	int _cacheindex = 0;
};
