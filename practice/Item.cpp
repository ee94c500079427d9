#include "practice/Item.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/WearDM.h"

#include <cstddef>
#include <iterator>

using engine::Value;

namespace practice {

namespace {

// The columns of a row have the order of the item's fields.
class Columns {
public:
	explicit Columns(const DropDM& drop) : drop(drop) {}

	void operator()(int& field, int) { field = next < std::size(columns) ? number(drop.*columns[next++]) : 0; }
	void skip(int) { ++next; }

private:
	static constexpr Value DropDM::*columns[] = {&DropDM::em_properties, &DropDM::value1, &DropDM::value2,
	                                             &DropDM::value3,        &DropDM::value4, &DropDM::value5,
	                                             &DropDM::value6,        &DropDM::value7, &DropDM::value8};
	const DropDM& drop;
	std::size_t next = 0;
};

} // namespace

int number(const Value& value)
{
	return static_cast<int>(value.integer());
}

packed::Item itemOf(const DropDM& drop, int times)
{
	packed::Item item;
	packed::Item::visit(item, Columns(drop));
	item.count *= times;
	item.owned = item.em_properties == EMProperties::HERO;
	return item;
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
