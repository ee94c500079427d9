#pragma once

#include "engine/Life.h"

#include <map>
#include <string>

namespace engine {
class Node;
}

// The controls that the new-player guide can point at, by their keys.
class GuideControls {
public:
	// This part of DataWarehouse, for files that DataWarehouse itself needs.
	static GuideControls& getInstance();

	// Replaces an earlier control with the same key.
	void registWiget(engine::Node& widget, const std::string& key);
	void unRegistWiget(const std::string& key) { widgets.erase(key); }
	void unRegistAllWigets() { widgets.clear(); }
	// Null if there is no such control, or not any more.
	engine::Node* findWiget(const std::string& key) const;

private:
	struct Registered {
		engine::Node* widget;
		engine::Life life;
	};

	std::map<std::string, Registered> widgets;
};
