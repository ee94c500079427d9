#pragma once

#include "host/Fight.h"

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Widget;
} // namespace engine

class Announcer;
class VirtualBoard;

// What surrounds the field of a fight: how both sides stand, the clock, and the controls of the player.
class FightControls : public engine::Layer {
public:
	struct Options {
		// Nobody can take part in a replay.
		bool takesOrders = true;
		// Whether the player steers with a stick instead of taps on the field.
		bool hasBoard = false;
		bool offersAutomatic = true;
		bool isAutomatic = false;
		bool canQuit = true;
		// What the player has to do for more stars.
		std::vector<std::string> goals;
	};

	FightControls(Fight& fight, const Options& options, std::function<void()> quit);

	void show(const std::vector<FightEvent>& events);

private:
	engine::Widget& control(std::string_view name);
	void addSkills(bool takesOrders);
	void addGoals(const std::vector<std::string>& goals);
	void askToQuit(const std::function<void()>& quit);

	void handle(const FightEvent& event);
	void showSides();
	void showClock();
	void showSkills();
	void showCombo();
	void showHint();
	const Fighter* leader() const;

	Fight& fight;
	const std::shared_ptr<engine::Widget> layout;
	const std::shared_ptr<Announcer> announcer;
	std::shared_ptr<VirtualBoard> board;
	bool isSure = false; // that he wants to quit
	int combo = 0;
	double busyAt = 0; // when the lord has last done something
};
