#pragma once

#include "kq/layer/Layer.h"

#include <vector>

// Announces new features: their buttons appear in a burst of light in the middle of the window and fly to their places.
// Nothing can be tapped meanwhile.
class FunctionOpenLayer : public Layer {
public:
	// A timed battle begins, or else a mission has unlocked the features.
	FunctionOpenLayer(bool isBattle, const std::vector<engine::Widget*>& buttons, std::function<void()> onEnd);
};
