#pragma once

#include "kq/vo/ItemVO.h"

#include <vector>

// Tells the player what he has just got: for each item, a notice rises and fades. Heroes and hero costumes are
// celebrated first. Notices wait for each other, also while the scene changes.
//
//	ask(InteractPve::getInstance().openCopyBox(chapter, chest),
//	    [](const Event& reply) { floatRewards(reply["rewards"]); });
void floatRewards(const engine::Value& rewards);
void floatRewards(const std::vector<ItemVO>& items);
// For requests that outlast a lost connection (see Answer::changes). Their event may come without rewards; then the
// player sees the expected ones. If these aren't known either, he is only told that he has got something.
void floatRewards(const engine::Value& rewards, const std::vector<ItemVO>& expected);
