/*
 * Plays a timed show with copies of the given buttons: they wait in a centred row, fly to where
 * the real ones stand while shrinking to normal size, and fade out. The real buttons are only
 * cloned and asked for their position, so they must have their places before this layer is made.
 * After 2.9 seconds it calls `onEnd` and removes itself.
 */
#include "kq/layer/city/FunctionOpenLayer.h"

#include "kq/model/SoundManager.h"
#include "kq/util/Effects.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Actions.h"
#include "engine/Controls.h"
#include "engine/Input.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr double readingTime = 2;
constexpr double flightTime = 0.7;
constexpr double fadingTime = 0.2;
constexpr double widest = 130;
constexpr double enlarged = 1.6;

} // namespace

FunctionOpenLayer::FunctionOpenLayer(bool isBattle, const std::vector<Widget*>& buttons, std::function<void()> onEnd)
{
	// Before the controls, but after the mask of the guide.
	constexpr int priority = -9;
	input().listenTouch(priority, {.began = [](Point) { return true; }, .swallows = true}, life());

	addLayout("MainScene_FunctionOpen");
	Widget& light = control("Panel_Light");
	Utils::addEffect(light, "ui_guangmang", "animation", true);
	Utils::addEffect(control("Panel_Title"), "ui_kaiqitishi", isBattle ? "animation3" : "animation", true);
	SoundManager::getInstance().playEffect("ui_new_func");
	if (!isBattle) {
		SoundManager::getInstance().playEffect("jq_31");
	}

	const auto count = static_cast<double>(buttons.size());
	// In a window 960 wide, three icons stand 130 apart, starting at x = 350, and ten stand 96
	// apart, starting at x = 48. The lower bound of 1 keeps an empty list from dividing by zero.
	const double distance = std::min(widest, contentSize().width / std::max(count, 1.0));
	Point place{(contentSize().width - distance * (count - 1)) / 2, contentSize().height / 2};
	for (const Widget* const button : buttons) {
		const auto icon = button->clone();
		icon->setVisible(true);
		icon->setTouchEnabled(false);
		icon->setScale(enlarged);
		icon->setPosition(place);
		icon->run(sequence(wait(readingTime),
		                   together(moveTo(flightTime, button->worldPosition()), scaleTo(flightTime, 1)),
		                   fadeOut(fadingTime)));
		addChild(icon);
		place.x += distance;
	}
	// These waits must match the icons' own sequence, or `onEnd` would come before the flight is
	// over.
	run(sequence(wait(readingTime), call([&light] { light.setVisible(false); }), wait(flightTime + fadingTime),
	             call(std::move(onEnd)), removeSelf()));
}
