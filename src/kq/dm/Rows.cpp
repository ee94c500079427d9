/*
 * Does without a table until a number differs from its place.
 */
#include "kq/dm/Rows.h"

#include <numeric>

std::int64_t RowPlaces::of(std::int64_t number) const
{
	if (places.empty()) {
		return number;
	}
	return number >= 0 && number < std::ssize(places) ? places[number] : 0;
}

void RowPlaces::add(int number, int place)
{
	if (places.empty()) {
		if (number == place) {
			return;
		}
		// If number 5 follows rows 1 and 2, the table becomes 0, 1, 2, 0, 0, 3.
		places.resize(place);
		std::iota(places.begin(), places.end(), 0);
	}
	places.resize(std::max<std::size_t>(places.size(), number + 1));
	places[number] = place;
}

int RowPlaces::next(int size) const
{
	return places.empty() ? size + 1 : static_cast<int>(places.size());
}
