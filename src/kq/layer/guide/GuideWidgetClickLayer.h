#pragma once

#include "kq/layer/Layer.h"

#include <functional>
#include <memory>
#include <string>

class Finger;

namespace engine {
class ColorLayer;
class Cutout;
} // namespace engine

// Keeps the player from tapping anything but the control with a guide key, at which a hand points. While there is no
// such control, or without a key, nothing can be tapped.
class GuideWidgetClickLayer : public Layer {
public:
	// Calls `giveUp` when the player has had nothing to tap for so many seconds, or when the taps on the control don't
	// end the step.
	GuideWidgetClickLayer(std::string key, double patience, std::function<void()> giveUp);

private:
	void onEnter() override { follow(); }
	void follow();
	// Whether the player has to wait for a reply, or to answer a question above the guide, before he can go on.
	bool isInterrupted() const;
	// Points at the control. Returns false if the player can't tap it now.
	bool showWidget();
	void countTap(engine::Point point);

	const std::string key;
	const double patience;
	const std::function<void()> giveUp;
	const std::shared_ptr<engine::Cutout> cover;
	const std::shared_ptr<engine::ColorLayer> shade;
	const std::shared_ptr<Finger> finger;
	double waited = 0;
	int taps = 0;
};
