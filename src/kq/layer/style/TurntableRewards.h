#pragma once

#include "kq/vo/ItemVO.h"

#include "engine/Node.h"

#include <vector>

// Shows what a turn of the hero temple's wheel has won: the prizes fly to their places one after the other. Once all of
// them have landed, a tap closes the reveal.
void showTurntableRewards(engine::Node& screen, const std::vector<ItemVO>& rewards);
