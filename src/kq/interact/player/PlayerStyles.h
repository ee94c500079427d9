#pragma once

#include "kq/dm/Rows.h"
#include "kq/interact/player/Derived.h"
#include "vtk/Packing.h"

#include <map>
#include <optional>
#include <set>
#include <vector>

class HeroStyleDM;
class PropertiesDM;
class StyleDM;
class StyleRelationDM;
struct CountHeroStyleDM;
using HeroPtr = Found<class LevelHeroDM>;

namespace packed {
struct StyleLevel;
}

// The player's hero temple. In each hall (style), the player collects heroes and awakens relations between them, which
// strengthen the lord.
class PlayerStyles : public virtual CurrentPlayer {
public:
	PlayerStyles();

	// The boss who is to be fought in a hall, and what the player has done there today.
	packed::Entry<packed::StyleLevel> getStyleLevelInfoById(int styleId) const;

	// The collected heroes by their ids. A hero stays in the package when all copies have been melted.
	const std::map<int, CountHeroStyleDM>& getHeroStylePackage() const;
	// Nothing if the player has never held the hero.
	std::optional<CountHeroStyleDM> getCountStyleHeroDMById(int heroId) const;

	// The ids of the awakened relations.
	std::set<int> getHeroStyle() const;
	bool isRelationAwake(const StyleRelationDM& relation) const;
	// How many relations of a hall are awakened.
	int getRelationAwakeById(const StyleDM& style) const;
	// Whether the player holds all heroes of the relation.
	bool checkCanAwake(const StyleRelationDM& relation) const;
	// Those that can be awakened first, then the others, and the awakened ones last.
	Rows<StyleRelationDM> getSortedRelationDMs(const Rows<StyleRelationDM>& relations) const;

	// The turntable has a red dot until the player opens it for the first time in this run.
	bool isShowStyleTurnTableRedPot = true;

private:
	Derived<std::map<int, CountHeroStyleDM>> package;
};

namespace Utils {

// What the awakened relations of a hall add to the lord, for each kind of property (EMPropType) that the hall knows.
std::map<int, double> getRelationAddById(const StyleDM& style, const std::set<int>& awakened);

// The bonus that a group of heroes gives at a quality. At GREEN, it grows with the number of heroes who are there.
PropertiesDM canHeroStyleQualityUp(const HeroStyleDM& group, int quality, const std::vector<HeroPtr>& heroes);

} // namespace Utils
