#pragma once

#include <memory>

class EquipStonesDM;

// How many gems of a kind the player has, not counting those in equipment.
struct LevelGemsDM {
	std::shared_ptr<EquipStonesDM> dm;
	int count;
};
