#pragma once

#include "engine/Widget.h"

#include <vector>

// The buttons in one panel of the city's interface. The layout has a place for each of them. Those that the player has
// move up to one end of the panel, so that there are no gaps.
class ButtonGroup {
public:
	enum class End { First, Last };

	// With a handle, which is another control, the buttons can slide into it and out again. Those in the first
	// `staying` places don't.
	ButtonGroup(engine::Widget& panel, End end, engine::Widget* handle = nullptr, std::size_t staying = 0);

	const std::vector<engine::Widget*>& buttons() const { return all; }
	// Shows these buttons of the group in this order, and hides the others.
	void arrange(const std::vector<engine::Widget*>& buttons);

	engine::Widget* const handle;
	bool isOpen() const { return open; }
	void setOpen(bool isOpen);
	// The same, but the player sees the buttons move.
	void slide(bool isOpen, double delay = 0);
	static constexpr double slideTime = 0.3;

private:
	struct Shown {
		engine::Widget* button;
		std::size_t place;
	};

	engine::Widget& panel;
	const End end;
	const std::size_t staying;
	std::vector<engine::Widget*> all;
	std::vector<engine::Point> places;
	std::vector<Shown> shown;
	bool open = true;
};
