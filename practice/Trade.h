#pragma once

#include "practice/Item.h"
#include "practice/PlayerRecord.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Slot.h"

class HeroDM;
class PubModel;

namespace practice {

// What a hero becomes whom the player has already: props for breakthroughs, which also name him.
packed::Item propsFor(const HeroDM& hero);

// Takes items of any kind from a player and adds them.
class Trade {
public:
	Trade(PlayerRecord& player, const PubModel& design, engine::Random& dice)
	    : player(player), design(design), dice(dice)
	{
	}

	// Both return an EMError: the player may have too few of the item, or no room for it.
	int pay(const packed::Item& cost);
	int get(const packed::Item& gain);

private:
	int* count(const packed::Item& item);
	packed::Slot* slotFor(const packed::Item& item);
	bool add(const packed::Item& gain);
	void raiseLevel();
	void completeHero(const packed::Item& fragments);

	PlayerRecord& player;
	const PubModel& design;
	engine::Random& dice;
};

} // namespace practice
