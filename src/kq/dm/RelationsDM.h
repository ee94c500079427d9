#pragma once

#include "kq/dm/RelationsColumns.h"

#include <string>
#include <utility>

// Heroes who strengthen the lord when they fight together.
class RelationsDM : public RelationsColumns {
public:
	explicit RelationsDM(const engine::Value& row);

	// Its name, and what it asks and gives.
	std::pair<std::string, std::string> getRelationDiscribe() const;
};
