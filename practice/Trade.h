#pragma once

#include "practice/PlayerRecord.h"

class PubModel;

namespace practice {

// How a player pays and gets things, whatever they are.
class Trade {
public:
	Trade(PlayerRecord& player, const PubModel& design) : player(player), design(design) {}

	// An EMError where there isn't enough of it, or no room for it.
	int pay(const Item& cost);
	int get(const Item& gain);

private:
	int* count(const Item& item);
	Item* placeFor(const Item& item);
	bool getThing(const Item& gain);
	void rise();

	PlayerRecord& player;
	const PubModel& design;
};

// What a lord has gathered in all when this level begins.
int expAtLevel(int level, const PubModel& design);

} // namespace practice
