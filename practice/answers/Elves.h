#pragma once

#include "engine/Value.h"

namespace practice {

class Player;

// Adds an elf whom the player has just met, and returns his record ElfInfoVO. The kind is a row of the design table.
engine::Value meetElf(Player& player, int kind);

} // namespace practice
