#pragma once

#include "kq/dm/CopyDM.h"

namespace packed {
struct Chapter;
}

// Stages that a lord has won with all stars needn't be fought again: from these levels on, he gets their drops at once.
inline constexpr int sweepLevel = 19;
inline constexpr int eliteSweepLevel = 20;

// What is in the chests that lords earn with the stars of a chapter, from 1 to 3.
const Rows<DropDM>& chapterChest(const CopyDM& chapter, int chest);
// Whether one of them is earned and not opened yet.
bool hasChest(const packed::Chapter& chapter);
