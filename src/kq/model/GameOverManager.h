#pragma once

#include "engine/Node.h"

#include <string>

// Leads players from a fight back to the city.
class GameOverManager {
public:
	// When the player quits.
	static void listenGameOverQuit(const engine::Scene& fight);
	// When the server has refused something without which the fight can't go on. The player is told first.
	static void explain(const engine::Scene& fight, std::string text, std::string title = "");
	static void replaceScene();
};
