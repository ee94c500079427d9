#pragma once

#include "kq/dm/WearColumns.h"

// An accessory: a hairpin, earrings, a necklace, a ring or a jade pendant.
class WearDM : public WearColumns {
public:
	using WearColumns::WearColumns;

	std::string getDescription() const;
	// Returns the extra properties by their em_propType.
	Rows<PropertiesDM> getExtra_properties_em() const;
};
