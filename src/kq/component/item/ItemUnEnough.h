#pragma once

#include <functional>

struct Cost;

// The dialog for a player who lacks something. It names what is missing and leads to where it can be found. Screens
// open it through Costs.
class ItemUnEnough {
public:
	// If the item shop has what is missing, the dialog sells it and then calls the function. Without a function it
	// sells nothing. `em_dropLocation` is the place where the player already is (EMDropLocation), 0 for any other.
	static void show(const Cost& cost, std::function<void()> then, int em_dropLocation);
	static void Close();
};
