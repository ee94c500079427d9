#pragma once

#include "engine/Node.h"

#include <functional>
#include <memory>
#include <string_view>

namespace engine {
class Widget;
} // namespace engine

class Fight;
class VirtualBoard;

// What the player can do in a fight besides tapping the field: use skills, let the lord fight on his own, and quit.
class FightControls : public engine::Layer {
public:
	struct Options {
		// Whether the player steers with a stick, too.
		bool hasBoard = false;
		bool offersAutomatic = true;
		bool isAutomatic = false;
		bool canQuit = true;
	};

	FightControls(Fight& fight, const Options& options, std::function<void()> quit);

	void show();

private:
	engine::Widget& control(std::string_view name);
	engine::Widget& skillPanel(int skill);
	void addSkills();
	void addQuit(std::function<void()> quit);
	void addBoard();
	void showHint();

	Fight& fight;
	const std::shared_ptr<engine::Widget> layout;
	std::shared_ptr<VirtualBoard> board;
	double busyAt = 0; // when the lord has last done something
};
