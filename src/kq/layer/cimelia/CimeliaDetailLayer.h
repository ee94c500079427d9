#pragma once

#include "kq/dm/LevelCimeliaDM.h"

#include <functional>

// What the card of a treasure offers. Each button is hidden without its function. The card closes before the call.
struct CimeliaActions {
	std::function<void()> equip = nullptr;
	std::function<void()> takeOff = nullptr;
	std::function<void()> devour = nullptr;
	std::function<void()> pickUp = nullptr;
};

void showCimelia(const CimeliaPtr& cimelia, const CimeliaActions& actions = {});

// Whether the bag has no room for another treasure. Then the player is told so.
bool isCimeliaBagFull();
