#pragma once

#include "engine/Node.h"

// Leads a player who quits a fight back to the city.
class GameOverManager {
public:
	static void listenGameOverQuit(const engine::Scene& fight);
	static void replaceScene();
};
