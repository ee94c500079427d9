#pragma once

#include <functional>
#include <string_view>

// A line of text that rises, waits and fades, above all screens. Several may rise at once.
void showCommonTip(std::string_view text);

// Darkens the running scene for a moment. The function changes the screen while nobody sees it;
// EventManager::LAYER_TRANSITION_END tells when the screen is clear again.
void showTransitionFade(std::function<void()> change);
