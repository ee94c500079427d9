#pragma once

#include "kq/vo/ItemVO.h"

#include <vector>

// Lists what the player has just got, with an OK button.
void showGained(const std::vector<ItemVO>& items);
