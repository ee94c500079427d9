#pragma once

#include "engine/Node.h"

#include <memory>
#include <optional>

// Shows by how much the player's fight value has risen, floating above the scene.
class BattleChange {
public:
	static BattleChange& getInstance();
	BattleChange();

	// Shows the rise since the last call. Called whenever the player's record has changed.
	void DoRunAction();
	// Shows nothing while this life lasts, for screens that still keep the result secret. The next call shows the rise.
	void hideWhile(engine::Life secret);
	// Removes what is still floating, before the scene changes.
	void EndWork();

private:
	void show(double rise);

	// The fight value at the last call, and the id of the player who had it.
	double LastValue = 0;
	std::optional<int> playerId;
	engine::Life secret;
	std::weak_ptr<engine::Node> floating;
};
