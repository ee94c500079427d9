#pragma once

#include "kq/dm/StyleColumns.h"

// A hall of the hero temple, with its groups of heroes.
class StyleDM : public StyleColumns {
public:
	StyleDM() = default;
	explicit StyleDM(const engine::Value& row);

	// Returns the groups by their ids.
	Rows<StyleRelationDM> getSortRelations() const;
};
