#pragma once

#include "kq/vo/ItemVO.h"

#include "engine/Node.h"

#include <functional>
#include <vector>

// Reveals what the player has won: one after the other, cards appear at the top of the screen and fly to their places.
// Each new hero is celebrated first, and all cards wait until the player taps.
//
// `placeOf` returns the middle of a card's place in the coordinates of the screen; the first card has the number 1.
// `whenDone` is called after the last card has landed, also if there are no items. The cards stay where they are.
void showCards(engine::Node& screen, const std::vector<ItemVO>& items,
               const std::function<engine::Point(int number)>& placeOf, std::function<void()> whenDone);
