#include "practice/Item.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProperties.h"

using engine::Value;

namespace practice {

int number(const Value& value)
{
	return static_cast<int>(value.integer());
}

Goods goodsOf(const Rows<DropDM>& drops)
{
	Goods goods;
	for (const auto& drop : drops) {
		goods.push_back(itemOf(*drop));
	}
	return goods;
}

packed::Item newEquip(int id, const PubModel& design)
{
	const auto row = design.getEquip(id);
	const auto stage = design.getequipAdvance(id);
	return {.em_properties = EMProperties::EQUIP,
	        .id = id,
	        .level = 1,
	        .quality = row ? number(row->quality) : 0,
	        .advance = stage ? number(stage->advance_level) - 1 : 0};
}

packed::Wear newWear(const WearDM& row)
{
	packed::Wear wear{number(row.id)};
	auto extra = wear.extras.begin();
	for (const auto& property : row.extra_properties) {
		if (extra != wear.extras.end()) {
			*extra++ = {number(property->em_propType), number(property->getPropertiesValue())};
		}
	}
	return wear;
}

} // namespace practice
