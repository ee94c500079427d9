#pragma once

#include "kq/dm/Found.h"
#include "kq/interact/player/Derived.h"

#include <map>
#include <vector>

class HeroRingDM;
struct LevelGemsDM;
using EquipPtr = Found<class LevelEquipDM>;
using PropPtr = Found<class CountPropDM>;

// The bag, the gems, and the equipment that the lord wears.
class PlayerItems : public virtual CurrentPlayer {
public:
	PlayerItems();

	// What lies in the bag, by slot.
	struct Items {
		std::map<int, EquipPtr> equips;
		std::map<int, PropPtr> props;
		std::map<int, Found<HeroRingDM>> rings;
	};
	const Items& getItems() const;
	// The number of slots in use.
	int getItemsCount() const;
	// How many the player has of a prop (EMProp).
	int getPropCount(int em_prop) const;

	// The slots that have changed since the city last looked for better equipment. The oldest change comes first.
	std::vector<int> updateItemIndexs;

	const std::vector<EquipPtr>& getUsedEquips() const;
	// Null if the lord wears no equipment of this kind (EMEquip).
	EquipPtr getUsedEquip(int em_equip) const;
	// Whether the lord should put on a piece from the bag: it needs a higher level than the worn one, and the lord has
	// that level. A piece for a place where he wears nothing is always better.
	bool isBetterThanWorn(const LevelEquipDM& equip) const;

	// The gems by their ids.
	const std::map<int, LevelGemsDM>& getGems() const;

private:
	Derived<Items> items;
	Derived<std::vector<EquipPtr>> usedEquips;
	Derived<std::map<int, LevelGemsDM>> gems;
};
