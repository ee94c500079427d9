#pragma once

#include "kq/dm/Found.h"
#include "kq/dm/RelationsColumns.h"

#include <string>
#include <utility>

// A group of heroes who strengthen the lord when they fight together.
class RelationsDM : public RelationsColumns {
public:
	RelationsDM() = default;
	explicit RelationsDM(const engine::Value& row);

	// The name, and a description of the required heroes and the bonus.
	std::pair<std::string, std::string> getRelationDiscribe() const;
};
