#pragma once

#include "engine/Node.h"

// For the scenes of fights: a player who quits gets back to the city.
class GameOverManager {
public:
	static void listenGameOverQuit(const engine::Scene& fight);
	static void replaceScene();
};
