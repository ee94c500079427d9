#pragma once

#include "kq/model/reddots/Dots.h"

#include <span>
#include <string>
#include <string_view>

// A button in the city that leads to a feature of the game.
struct CityEntry {
	// Its name in the layout "MainScene".
	std::string_view button;
	// The button appears together with this feature (EMFunction); with 0 it is always there.
	int em_function;
	// What a tap does. Null if the interface does it itself.
	void (*open)() = nullptr;
	// The rule of its red dot. Null if there is none.
	Dot dot = nullptr;
	// The guide's name for the button, if that is another one.
	std::string_view guideName = {};

	std::string guideKey() const;

	// All of them. To add a feature to the city, add a button to the layout and a row to this table.
	static std::span<const CityEntry> all();

	// Lords up to this level have no mailbox yet, and not some of the other buttons.
	static constexpr int beginner = 5;
};
