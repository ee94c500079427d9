#pragma once

#include "kq/component/frame/UnitLayout.h"
#include "kq/dm/LevelHeroDM.h"
#include "vtk/em/EMPropType.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

// The special properties (EMPropType) that heroes gain by breakthroughs.
inline constexpr int specialProperties[] = {EMPropType::LUCKY, EMPropType::ZHUOYUE, EMPropType::WUSHI,
                                            EMPropType::SHUANGBEI};
// Shows those of a hero at this quality in the four panels whose names begin like this.
void showSpecials(engine::Node& parent, const std::string& panels, const LevelHeroDM& hero, int quality);

// Whose heroes the hero screen shows.
struct HeroOwner {
	bool isPlayer = true;
	// The stars of another player's heroes, by their ids.
	std::map<int, int> stars = {};

	int starsOf(const LevelHeroDM& hero) const;
};

// The base of the hero screen's pages. Each has one way in which the player's own heroes grow; for heroes of another
// player it only informs.
class HeroPage : public UnitLayout {
public:
	void show(const HeroPtr& shown);

protected:
	HeroPage(std::string_view panel, HeroOwner owner);

	virtual void refresh() = 0;

	const HeroOwner owner;
	HeroPtr hero;
};

// The skill, and levels for hero soul and coin. `grown` is called when the hero has gained levels.
std::shared_ptr<HeroPage> heroLevelPage(const HeroOwner& owner, std::function<void()> grown);
// Breakthroughs, which raise the quality and with it the highest level and the special properties.
std::shared_ptr<HeroPage> heroQualityPage(const HeroOwner& owner);
// The stars of famous generals.
std::shared_ptr<HeroPage> heroStarPage(const HeroOwner& owner, std::function<void()> grown);
