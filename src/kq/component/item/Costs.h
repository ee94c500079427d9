#pragma once

#include "kq/dm/Rows.h"
#include "kq/vo/ItemVO.h"
#include "vtk/packed/Item.h"

#include "engine/NearestInt.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {
class Node;
}

// An amount of an item that an action needs, or the level that the lord needs for it.
struct Cost {
	ItemVO item;
	bool isLordLevel = false;

	int owned() const;
	// Less than 1 if the player has enough.
	int missing() const { return engine::nearestInt(std::int64_t{item.count} - owned()); }
};

// What an action needs. The order decides what the player is told first if several things are missing.
//
//	const Costs costs = Costs(skill->required).lordLevel(skill->level_required);
//	costs.showOn(control("T_Panel_Costs"));
//	onRelease("T_BtnStudy", [this, costs] { costs.cover(whileHere([this] { study(); })); });
class Costs {
public:
	Costs() = default;
	explicit Costs(const Rows<DropDM>& prices);

	Costs& add(const packed::Item& item);
	// Counts come from formulas. Their fractions are dropped.
	Costs& coin(double count);
	Costs& money(double count);
	Costs& heroSoul(double count);
	Costs& prop(int em_prop, double count);
	Costs& lordLevel(int level);

	// Fills the panel with the costs and what the player has of each, and keeps them up to date.
	void showOn(engine::Node& panel) const;

	bool isCovered() const { return !firstMissing(); }
	// Calls the function if the player has everything. Otherwise the shortage dialog tells what is missing and, if it
	// is for sale, sells it and goes on. `em_dropLocation` is the place where the player already is (EMDropLocation).
	void cover(std::function<void()> action, int em_dropLocation = 0) const;
	// For actions that can't go on by themselves: returns whether the player has everything. The dialog sells nothing.
	bool cover() const;

private:
	const Cost* firstMissing() const;

	std::vector<Cost> costs;
};
