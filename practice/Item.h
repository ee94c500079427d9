#pragma once

#include "engine/Value.h"
#include "vtk/Packed.h"

#include <array>
#include <string>
#include <vector>

class DropDM;
class WearDM;
template <class Row>
class Rows;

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

	// What a row of the design data gives or costs, so many times.
	static Item of(const DropDM& drop, int times = 1);

	// As a reward travels.
	std::string bytes() const;
	// In the bag and where it is worn it travels in fewer bytes.
	std::string slot() const;

	bool operator==(const Item&) const = default;
};

using Goods = std::vector<Item>;

Goods goodsOf(const Rows<DropDM>& drops, int times = 1);
// As a list of rewards travels.
engine::Value bytesOf(const Goods& goods);

// An accessory as somebody finds it.
packed::Wear freshWear(const WearDM& row);

} // namespace practice
