#include "kq/component/frame/Finger.h"

#include "engine/Actions.h"
#include "engine/Events.h"

#include <algorithm>

using engine::Point;

namespace {

constexpr engine::Size size{64, 64};
constexpr Point swing{0, -12};
constexpr double swingTime = 0.4;

} // namespace

Finger::Finger()
{
	name = "Panel_Finger";
	setContentSize(size);
	setAnchor({0.5, 1});
	const auto hand = engine::make<engine::Image>("signs/hand", size);
	hand->setPosition({size.width / 2, size.height / 2});
	hand->run(engine::forever(sequence(engine::moveBy(swingTime, swing), engine::moveBy(swingTime, swing * -1))));
	addChild(hand);

	// After everything else has found its new place.
	constexpr int priority = 1;
	const auto follow = [this](const engine::Value&) {
		if (shownLife) {
			pointAt(*shown);
		}
	};
	engine::events().listen(engine::windowResized, follow, priority, life());
}

// The hand comes from below, or from above if there is no room.
void Finger::pointAt(const engine::Node& control)
{
	shown = &control;
	shownLife = control.life();
	// In large controls, what matters stands at the top.
	constexpr double highest = 40;
	const engine::Rect place = control.worldBounds();
	const Point tip{place.centre().x, std::min(place.centre().y, place.y + highest)};
	const bool hasRoom = tip.y >= size.height;
	setPosition(tip);
	setRotation(hasRoom ? 0 : 180);
}
