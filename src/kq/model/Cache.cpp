/*
 * Hands out numbered places in a ring and empties a place when its value is taken.
 */
#include "kq/model/Cache.h"

#include <utility>

int Cache::push(engine::Value value)
{
	// Counts 1, 2, ... 100 and then 1 again, since 100 % 100 + 1 is 1.
	_cacheindex = _cacheindex % static_cast<int>(places.size()) + 1;
	places[_cacheindex - 1] = std::move(value);
	return _cacheindex;
}

engine::Value Cache::pop(const engine::Value& place)
{
	// The number comes back from outside, so one beyond 1 to 100 yields an empty value instead of
	// an access outside the array. Taking the same place twice yields an empty value the second
	// time.
	const auto number = place.integer();
	return number >= 1 && number <= std::ssize(places) ? std::exchange(places[number - 1], {}) : engine::Value();
}
