#pragma once

#include "kq/vo/NewHero.h"

#include <functional>

// Celebrates a new hero above all windows, until the player taps. `closed` is called then, and also if the celebration
// leaves with its scene.
void showNewHero(const NewHero& hero, std::function<void()> closed = nullptr);
