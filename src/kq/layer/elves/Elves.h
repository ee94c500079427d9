#pragma once

#include "kq/dm/Found.h"

class ElfInfoVO;
class HeroDM;
namespace engine {
class Node;
class Value;
} // namespace engine

// What the screens for elves share.

// The hero who an elf is. Null if the design data doesn't have him.
Found<HeroDM> heroOf(const ElfInfoVO& elf);
// Begins the fight against an elf as soon as the server agrees. It is harder for lords of higher levels.
void challenge(engine::Node& screen, const ElfInfoVO& elf);
// An elf for the tour.
engine::Value exampleElf();
