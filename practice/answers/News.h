#pragma once

#include "vtk/packed/Item.h"

#include <string>

namespace practice {

class Player;

// What a lord has achieved, for a text of EMAlertType.
struct Deed {
	int em_alertType = 0;
	// The lord's name if it is empty.
	std::string name = "";
	// What he has got, and where (EMDropLocation).
	packed::Item item = {};
	int em_dropLocation = 0;
	// The place that he has reached.
	int value = 0;
	// Tells the lord, too. Most deeds are shown to him in another way, which the news shouldn't anticipate.
	bool isNewToHim = false;
};

// Tells everybody in the lord's world. The news has a red envelope, with which each of the others can congratulate him
// once.
void celebrate(Player& lord, const Deed& deed);

} // namespace practice
