/*
 * Covers the screen and cuts a hole where the control with the given key lies. follow() runs on
 * entry and then every tenth of a second, so the hole and the hand keep up with a control that
 * moves, appears or vanishes. It also adds up the time without a control that can be tapped, while
 * countTap() counts taps in the hole; either can lead to giveUp.
 */
#include "kq/layer/guide/GuideWidgetClickLayer.h"

#include "kq/component/dialog/WaitingBar.h"
#include "kq/component/frame/Finger.h"
#include "kq/model/hub/GuideControls.h"

#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Palette.h"
#include "engine/Sprite.h"

#include <utility>

using engine::Node;
using engine::Rect;

namespace {

constexpr double period = 0.1;
constexpr double darkness = 150;
// The lines of a talk need several taps, everything else needs one.
constexpr int mostTaps = 20;

// True for the parent itself and for what lies below it, such as a label on a button; false for
// null.
bool isInside(const Node* node, const Node& parent)
{
	while (node && node != &parent) {
		node = node->parent();
	}
	return node != nullptr;
}

} // namespace

GuideWidgetClickLayer::GuideWidgetClickLayer(std::string givenKey, double patience, std::function<void()> giveUp)
    : key(std::move(givenKey)), patience(patience), giveUp(std::move(giveUp)),
      cover(engine::make<engine::Cutout>(Rect())), shade(engine::make<engine::ColorLayer>(engine::palette::ink, 0)),
      finger(engine::make<Finger>())
{
	cover->addChild(shade);
	addChild(cover);
	finger->setVisible(false);
	addChild(finger);
	every(period, [this] { follow(); });
	engine::input().listenTouch(-1,
	                            {.began =
	                                 [this](engine::Point point) {
		                                 countTap(point);
		                                 return false;
	                                 }},
	                            life());
}

void GuideWidgetClickLayer::follow()
{
	// The hole is closed before the test, because isInterrupted() expects to hit the shade at the
	// screen's centre. An interruption restores the hole and adds nothing to waited.
	const Rect hole = cover->hole();
	cover->setHole({});
	if (isInterrupted()) {
		return cover->setHole(hole);
	}
	const bool isShown = showWidget();
	shade->setOpacity(isShown ? darkness : 0);
	finger->setVisible(isShown);
	waited = isShown ? 0 : waited + period;
	if (waited > patience) {
		giveUp();
	}
}

bool GuideWidgetClickLayer::isInterrupted() const
{
	return WaitingBar::isUp() || engine::input().nodeAt(engine::director().centre()) != shade.get();
}

bool GuideWidgetClickLayer::showWidget()
{
	const Node* const widget = GuideControls::getInstance().findWiget(key);
	if (!widget || !widget->isRunning()) {
		return false;
	}
	const Rect place = widget->worldBounds();
	cover->setHole(place);
	finger->pointAt(*widget);
	// The hole must be open for this test, which then finds the control unless something else lies
	// above it.
	if (isInside(engine::input().nodeAt(place.centre()), *widget)) {
		return true;
	}
	cover->setHole({});
	return false;
}

void GuideWidgetClickLayer::countTap(engine::Point point)
{
	// The 21st tap in the hole gives up.
	if (cover->hole().contains(point) && ++taps > mostTaps) {
		giveUp();
	}
}
