#pragma once

#include "kq/dm/DropItem.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Wear.h"

#include <vector>

class PubModel;
class WearDM;
namespace engine {
class Random;
}
template <class Row>
class Rows;

namespace practice {

using Goods = std::vector<packed::Item>;

Goods goodsOf(const Rows<DropDM>& drops);
// What a fight brings of these drops. Some fall only sometimes (DropDM::rate).
Goods rollDrops(const Rows<DropDM>& drops, engine::Random& dice);

// A number of pieces of a prop (EMProp).
packed::Item prop(double em_prop, double count);
// A piece of equipment that has not been strengthened yet.
packed::Item newEquip(int id, const PubModel& design);
// An accessory with so many extra properties, up to six, of random kinds and values.
packed::Wear newWear(const WearDM& row, int extras, engine::Random& dice);

} // namespace practice
