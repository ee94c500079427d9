#pragma once

#include "vtk/Packed.h"

#include <vector>

class DropDM;
class WearDM;
template <class Row>
class Rows;

namespace practice {

using Goods = std::vector<packed::Item>;

// A whole number of the design data.
int number(const engine::Value& value);

// What a row of the design data gives or costs, so many times.
packed::Item itemOf(const DropDM& drop, int times = 1);
Goods goodsOf(const Rows<DropDM>& drops);

// An accessory with its initial extra properties.
packed::Wear newWear(const WearDM& row);

} // namespace practice
