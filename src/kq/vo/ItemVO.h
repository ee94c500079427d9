#pragma once

#include "kq/dm/DropDM.h"
#include "vtk/packed/Item.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

class LevelHeroDM;
struct ItemCell;

// Anything that can be owned, won or paid, such as coins, a hero or a piece of equipment. It adds to the fields of the
// packed item what players see of it, so that icons, tips, rewards and prices treat all kinds alike:
//
//	ItemVO({.em_properties = EMProperties::PROP, .id = EMProp::GOLD_KEY, .count = 3})
//
// Unlike in the packed item, `quality`, `level` and `count` are set for every kind that has them. Single items have the
// count 1.
class ItemVO : public engine::Object, public packed::Item {
public:
	explicit ItemVO(const packed::Item& item);
	// A reward or price of the design data.
	explicit ItemVO(const DropDM& drop);

	// Empty if the design data doesn't have the item. Fragments have the name of their hero or beauty, so players read
	// fullName() where they could take them for the whole person.
	std::string name;
	std::string description;
	// The first property that the item raises, such as "物攻+12".
	std::string bonus;
	// The lord's level from which the item can be worn.
	int requiredLevel = 0;

	std::string icon;
	// The item's action in the effect for drops of a fight. Kinds without one stay invisible there.
	std::string_view animation;
	// Whether the design data highlights the item.
	bool is_effect = false;

	// The item's key in the design tables of the places where items can be found.
	std::string source;
	// Null for everything but heroes and their fragments.
	Found<LevelHeroDM> levelHero;

	// "关羽 英雄碎片" for a fragment of 关羽.
	std::string fullName() const;

	const ItemCell& getCell(bool showsLevel = false) const;
	std::string getIconFrameUrl(bool showsLevel = false) const;

	// False for items that are always single. Their count isn't shown.
	bool isCounted() const;
	// The number of such items that the player has.
	int getOwnedCount() const;
};

namespace Rewards {

// Read a list of items as the servers send it. Empty places and unknown kinds are left out.
std::vector<ItemVO> decode(const engine::Value& items);
std::vector<ItemVO> decode(std::span<const packed::Item> items);
// Reads the rewards or prices of a row of the design data.
std::vector<ItemVO> decode(const Rows<DropDM>& drops);

} // namespace Rewards
