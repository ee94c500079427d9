#include "practice/Item.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/WearDM.h"
#include "practice/Packing.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>

namespace practice {

namespace {

int number(const engine::Value& value)
{
	return static_cast<int>(value.integer());
}

} // namespace

Item Item::of(const DropDM& drop, int times)
{
	Item item{.em_properties = number(drop.em_properties)};
	switch (item.em_properties) {
	case EMProperties::HERO_FRAGMENT:
	case EMProperties::PROP:
	case EMProperties::BEAUTY_FRAGMENT:
	case EMProperties::EQUIP_GEM:
	case EMProperties::STYLE_HERO:
	case EMProperties::TREASURE_BOX:
		item.id = number(drop.value1);
		item.count = number(drop.value2) * times;
		break;
	case EMProperties::HERO: item.quality = std::max<int>(EMHeroQuality::WHITE, number(drop.value4)); [[fallthrough]];
	case EMProperties::EQUIP:
	case EMProperties::CIMELIA:
	case EMProperties::HERO_RING:
	case EMProperties::BEAUTY:
	case EMProperties::WEAR:
	case EMProperties::HERO_FASHION:
		item.id = number(drop.value1);
		item.count = times;
		break;
	default: item.count = number(drop.value1) * times;
	}
	return item;
}

std::string Item::bytes() const
{
	Packing record;
	record(em_properties, 1);
	switch (em_properties) {
	case EMProperties::EQUIP: record(std::array{id, level, quality, advance, 0, 0}, 1)(gems, 1); break;
	case EMProperties::HERO: record(id, 2)(0, 4)(0, 2)(quality, 1)(1, 1); break;
	case EMProperties::HERO_FRAGMENT:
	case EMProperties::BEAUTY_FRAGMENT: record(id, 2)(count, 4); break;
	case EMProperties::STYLE_HERO: record(id, 2)(count, 1); break;
	case EMProperties::HERO_RING:
	case EMProperties::BEAUTY:
	case EMProperties::WEAR:
	case EMProperties::HERO_FASHION: record(id, 2); break;
	case EMProperties::CIMELIA: record(id, 1); break;
	case EMProperties::PROP:
	case EMProperties::EQUIP_GEM:
	case EMProperties::TREASURE_BOX: record(id, 1)(count, 4); break;
	default: record(count, 4);
	}
	std::string bytes = record.bytes();
	bytes.resize(PubDesign::ITEM_BYTE_LENGTH);
	return bytes;
}

std::string Item::slot() const
{
	return bytes().substr(0, PubDesign::EQUIP_ITEM_BYTE_LENGTH);
}

Goods goodsOf(const Rows<DropDM>& drops, int times)
{
	Goods goods;
	for (const auto& drop : drops) {
		goods.push_back(Item::of(*drop, times));
	}
	return goods;
}

engine::Value bytesOf(const Goods& goods)
{
	std::string bytes;
	for (const Item& item : goods) {
		bytes += item.bytes();
	}
	return engine::Bytes{std::move(bytes)};
}

packed::Wear freshWear(const WearDM& row)
{
	packed::Wear wear{number(row.id)};
	auto* extra = wear.extras.data();
	for (const auto& property : row.extra_properties) {
		if (extra < wear.extras.data() + wear.extras.size()) {
			*extra++ = {number(property->em_propType), number(property->getPropertiesValue())};
		}
	}
	return wear;
}

} // namespace practice
