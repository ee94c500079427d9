#pragma once

#include "vtk/packed/Item.h"

#include <cstdint>
#include <string>

namespace practice {

class Player;
class World;

// Whether something has happened within the last minute. What took place while the program was closed is caught up on
// later, and is no news any more.
bool isRecent(const World& world, std::int64_t happenedAt);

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
