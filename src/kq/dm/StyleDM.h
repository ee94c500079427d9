#pragma once

#include "kq/dm/StyleColumns.h"

// A hall of the hero temple, with the groups of heroes that can be awakened there.
class StyleDM : public StyleColumns {
public:
	explicit StyleDM(const engine::Value& row);

	// The groups by their own ids.
	Rows<StyleRelationDM> getSortRelations() const;
};
