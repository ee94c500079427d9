#pragma once

#include <memory>

class ElfInfoVO;
class HeroDM;
namespace engine {
class Node;
class Value;
} // namespace engine

// What the screens for elves share.

// The hero who an elf is. Null if the design data doesn't have him.
std::shared_ptr<HeroDM> heroOf(const ElfInfoVO& elf);
// Begins the fight against an elf as soon as the server agrees. It is harder for lords of higher levels.
void challenge(engine::Node& screen, const ElfInfoVO& elf);
// An elf for the tour.
engine::Value exampleElf();
