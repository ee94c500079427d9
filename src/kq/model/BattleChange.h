#pragma once

#include "engine/Node.h"

#include <memory>

// Shows by how much the player's fight value has risen, floating above the scene.
class BattleChange {
public:
	static BattleChange& getInstance();

	// Removes what is still floating, before the scene changes.
	void EndWork();

private:
	std::weak_ptr<engine::Node> floating;
};
