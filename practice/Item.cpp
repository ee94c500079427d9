/*
 * Makes items, either from rows of drop tables or from an id and the design tables. Chance comes
 * from the dice passed in, so the caller controls the sequence of random numbers.
 */
#include "practice/Item.h"

#include "engine/Random.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Extra.h"

#include <cmath>
#include <span>

using engine::Value;

namespace practice {

Goods goodsOf(const Rows<DropDM>& drops)
{
	Goods goods;
	for (const auto& drop : drops) {
		goods.push_back(itemOf(*drop));
	}
	return goods;
}

Goods rollDrops(const Rows<DropDM>& drops, engine::Random& dice)
{
	Goods goods;
	for (const auto& drop : drops) {
		// Each row is rolled on its own, so a fight can bring several drops or none.
		if (dice.real() < drop->getRate()) {
			goods.push_back(itemOf(*drop));
		}
	}
	return goods;
}

// Fractions are cut off: a count of 2.9 gives 2 pieces.
packed::Item prop(double em_prop, double count)
{
	return {.em_properties = EMProperties::PROP, .id = static_cast<int>(em_prop), .count = static_cast<int>(count)};
}

packed::Item newEquip(int id, const PubModel& design)
{
	const auto row = design.getEquip(id);
	const auto stage = design.getequipAdvance(id);
	// Ids without a row get quality 0 and advance 0. The advance is one less than in the table, so
	// advance_level 1 becomes 0.
	return {.em_properties = EMProperties::EQUIP,
	        .id = id,
	        .level = 1,
	        .quality = row ? row->quality : 0,
	        .advance = stage ? stage->advance_level - 1 : 0};
}

packed::Wear newWear(const WearDM& row, int extras, engine::Random& dice)
{
	constexpr double lowest = 0.1; // as a share of the highest value
	packed::Wear wear{row.id};
	const int kinds = row.extra_properties.size();
	auto kind = static_cast<int>(dice.whole(0, kinds - 1));
	for (packed::Extra& extra : std::span(wear.extras).first(static_cast<std::size_t>(extras))) {
		// Starts at a random kind and takes the following ones, so none repeats until all are
		// used. With 8 kinds and a start of 6, rows 7, 8 and 1 are taken. The table must not be
		// empty if extras are wanted.
		const auto highest = row.extra_properties[kind++ % kinds + 1];
		const double share = lowest + (1 - lowest) * dice.real();
		// Rounding up keeps small values above 0: a highest value of 5 at the lowest share gives
		// 1.
		extra = {highest->em_propType, static_cast<int>(std::ceil(highest->value * share))};
	}
	return wear;
}

} // namespace practice
