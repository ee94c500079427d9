#pragma once

#include "host/Fight.h"

#include "engine/Node.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Widget;
} // namespace engine

class Announcer;

// Tells how a fight stands: the hit points of both leaders and the player's heroes, the clock, the skills that are
// used, and the combo.
class FightStatus : public engine::Layer {
public:
	// The goals are what the player has to do for more stars.
	FightStatus(const Fight& fight, const std::vector<std::string>& goals);

	void show(const std::vector<FightEvent>& events);

private:
	engine::Widget& control(std::string_view name);
	void showSides();
	void showClock();
	void showCombo();
	const Fighter* opponent() const;

	const Fight& fight;
	const std::shared_ptr<engine::Widget> layout;
	const std::shared_ptr<Announcer> announcer;
	int combo = 0;
};
