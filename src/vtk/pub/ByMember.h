#pragma once

#include <cstddef>

// One number for each member of an enumeration, in its order. Everything else has 0.
template <class Members, std::size_t Count>
struct ByMember {
	double numbers[Count];

	double operator()(int member) const
	{
		for (std::size_t place = 0; place < Count; ++place) {
			if (Members::members[place].value == member) {
				return numbers[place];
			}
		}
		return 0;
	}
};
