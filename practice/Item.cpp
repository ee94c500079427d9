#include "practice/Item.h"

#include "practice/Packing.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesign.h"

namespace practice {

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

} // namespace practice
