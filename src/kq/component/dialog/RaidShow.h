#pragma once

#include "engine/Value.h"

#include <functional>
#include <optional>

namespace engine {
class Node;
}

// The result of sweeping a stage.
struct Raid {
	// For each fight, the items as the server sends them.
	engine::Value rewardsList;
	// How often the stage can still be fought today, if that is limited.
	std::optional<int> leftFightTime = std::nullopt;
	// The sweep has cost tickets in place of life.
	bool usesTickets = false;
	// Sweeps again. Without it, the result can only be confirmed.
	std::function<void()> onContinue = nullptr;
};

// Shows the rewards fight by fight, and then what the player has left.
void showRaid(engine::Node& screen, const Raid& raid);
