#pragma once

#include <cstddef>

// A table with one number for each member of an enumeration, in the order of their declaration. Other values give 0.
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
