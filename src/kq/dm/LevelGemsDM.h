#pragma once

#include "kq/dm/Found.h"

class EquipStonesDM;

// How many gems of a kind the player has, not counting those in equipment.
struct LevelGemsDM {
	Found<EquipStonesDM> dm;
	int count;
};
