#pragma once

#include "engine/Widget.h"

#include <memory>
#include <string>

class LevelBeautyDM;
class LevelHeroDM;

// What a card tells about a hero or a beauty. What is 0 or empty isn't shown.
struct HeroFace {
	std::string icon;
	int quality = 0; // a member of EMHeroQuality
	int level = 0;
	int stars = 0;
	int country = 0;
	std::string badge = ""; // the picture in the lower right corner
};

// Fill a copy of Panel_Item in ItemUnitUI_Hero, the cell that shows a hero or a beauty wherever players choose some:
//
//	list.fill(view, {count, "ItemUnitUI_Hero", "Panel_Item",
//	                 [=](Widget& cell, int key) { fillHeroCell(cell, *heroes[key - 1]); }});
//
// The cell of a beauty who is in a room shows the room, is pale and takes no touches. fillBeautyCell leaves it bright.
void fillHeroCell(engine::Widget& cell, const HeroFace& face);
void fillHeroCell(engine::Widget& cell, const LevelHeroDM& hero);
// Heroes of other players have their own stars.
void fillHeroCell(engine::Widget& cell, const LevelHeroDM& hero, int stars);
void fillHeroCell(engine::Widget& cell, const LevelBeautyDM& beauty);
void fillBeautyCell(engine::Widget& cell, const LevelBeautyDM& beauty);

// Shows the name in the colour of the quality.
void showHeroName(engine::Widget& text, const LevelHeroDM& hero);
void showBeautyName(engine::Widget& text, const LevelBeautyDM& beauty);
// Shows in the images "T_Property1" and "T_Property2" whether the hero strikes or casts, and how far.
void showHeroKind(engine::Widget& panel, const LevelHeroDM& hero);

// The first heroes that players recruit have guide keys in each list: this beginning and their names. The others have
// none.
std::string heroGuideKey(const std::string& beginning, const LevelHeroDM& hero);

// Create single cells.
class LevelHeroDMUnit {
public:
	static std::shared_ptr<engine::Widget> create(const LevelHeroDM& hero);
	static std::shared_ptr<engine::Widget> create(const LevelHeroDM& hero, int stars);
};

class LevelBeautyDMUnit {
public:
	static std::shared_ptr<engine::Widget> create(const LevelBeautyDM& beauty);
};
