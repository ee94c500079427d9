#include "kq/dm/DropItem.h"

#include "kq/dm/DropDM.h"

#include <cstddef>
#include <iterator>

namespace {

// Copies the columns of a row into the fields of an item, which have the same order.
class Columns {
public:
	explicit Columns(const DropDM& drop) : drop(drop) {}

	void operator()(int& field, int)
	{
		// A missing value leaves the initial one.
		if (const int value = next < std::size(columns) ? drop.*columns[next++] : 0) {
			field = value;
		}
	}
	void skip(int) { ++next; }

private:
	static constexpr int DropDM::*columns[] = {&DropDM::em_properties, &DropDM::value1, &DropDM::value2,
	                                           &DropDM::value3,        &DropDM::value4, &DropDM::value5,
	                                           &DropDM::value6,        &DropDM::value7, &DropDM::value8};
	const DropDM& drop;
	std::size_t next = 0;
};

} // namespace

packed::Item itemOf(const DropDM& drop, int times)
{
	packed::Item item{.count = 1};
	packed::Item::visit(item, Columns(drop));
	item.count *= times;
	item.owned = item.em_properties == EMProperties::HERO;
	return item;
}
