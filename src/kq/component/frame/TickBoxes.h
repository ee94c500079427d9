#pragma once

#include "engine/Widget.h"

#include <vector>

// Check boxes of which the player ticks one or none.
class TickBoxes {
public:
	void init(std::vector<engine::Widget*> boxes);
	// The number of the ticked box, from 1. 0 if there is none.
	int ticked() const;

private:
	std::vector<engine::Widget*> boxes;
};
