#pragma once

#include "engine/Value.h"
#include "practice/Item.h"

#include <string>
#include <vector>

namespace practice {

// The latest fight of a player.
struct FightRecord {
	// The request that reports its result, and the arguments that say which fight it was.
	struct Key {
		std::string report;
		std::vector<int> arguments;

		bool operator==(const Key&) const = default;
	};
	Key key;
	// What the opponents drop.
	Goods drops;
	int revivals = 0;
	int blessings = 0;
	// The reply to the report. A report that is repeated gets the same one.
	engine::Value reply;

	bool isOver() const { return key.report.empty() || reply; }
	bool operator==(const FightRecord&) const = default;
};

} // namespace practice
