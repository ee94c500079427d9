#pragma once

#include <functional>
#include <string_view>

// Shows a toast above all screens, which rises and fades. Several can be visible at once.
void showCommonTip(std::string_view text);

// Fades the running scene out, calls the function, which can change the screen unseen, and fades in again. At the end
// comes EventManager::LAYER_TRANSITION_END.
void showTransitionFade(std::function<void()> change);
