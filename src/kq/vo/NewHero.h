#pragma once

#include <optional>
#include <string>

class ItemVO;

// Who has come: a hero, a beauty, or the lord in a new costume.
struct NewHero {
	std::string skeleton;
	int quality = 0;
	std::string name;
	int country = 0; // 0 for a costume
	std::string text;
};

// The hero or the costume that the player gets with an item. This includes items into which a hero was converted
// because the player has him already.
std::optional<NewHero> newHeroIn(const ItemVO& item);
