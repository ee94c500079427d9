#pragma once

#include "engine/Node.h"

#include <memory>

// The gain that floats over the scene when the player's fight value rises.
class BattleChange {
public:
	static BattleChange& getInstance();

	// Removes a gain that is still floating, before another scene comes.
	void EndWork();

private:
	std::weak_ptr<engine::Node> floating;
};
