#include "practice/Item.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/WearDM.h"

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
