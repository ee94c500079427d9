#pragma once

#include <array>
#include <string>

namespace practice {

// Something that a player has or gets: an amount of coin, a hero, props in the bag, a piece of equipment that is worn.
struct Item {
	int em_properties = 0; // nothing at all
	int id = 0;
	int count = 0;
	int level = 0;
	int quality = 0;
	int advance = 0;
	std::array<int, 4> gems = {};

	// As a reward travels.
	std::string bytes() const;
	// In the bag and where it is worn it travels in fewer bytes.
	std::string slot() const;

	bool operator==(const Item&) const = default;
};

} // namespace practice
