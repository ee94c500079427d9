#include "engine/TapGuard.h"

#include "engine/Node.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// How long people take at most from one tap of a double click to the next, in seconds.
constexpr double doubleClickTime = 0.35;

// How far apart a finger hits that means the same place, in points.
constexpr double fingertip = 24;

} // namespace

bool TapGuard::admits(Point point, const Node* node) const
{
	return !isIgnored(node) && (!follows(point) || (isSame(node) && takesQuickTaps && node->takesQuickTaps()));
}

bool TapGuard::begin(Point point, const Node* node)
{
	const bool counts = admits(point, node);
	if (isIgnored(node)) {
		control.reset();
	} else if (!follows(point)) {
		if (!node || !node->reactsToTaps()) {
			return true;
		}
		control = node->name;
		takesQuickTaps = node->takesQuickTaps();
	} else if (isSame(node) && !counts) {
		// Who taps steadily gets through again and again.
		return false;
	}
	// Who goes on tapping while other things come under his finger must pause before he can press them.
	place = point;
	scheduler().cancel(pause);
	pause = scheduler().once(doubleClickTime, [] {});
	return counts;
}

void TapGuard::forget()
{
	scheduler().cancel(pause);
}

void TapGuard::ignoreTapsOn(const Node& screen)
{
	std::erase_if(ignored, [](const Ignored& each) { return !scheduler().runs(each.pause); });
	ignored.push_back({&screen, scheduler().once(
	                                doubleClickTime, [] {}, screen.life())});
}

bool TapGuard::follows(Point point) const
{
	return scheduler().runs(pause) && std::hypot(point.x - place.x, point.y - place.y) <= fingertip;
}

bool TapGuard::isSame(const Node* node) const
{
	return node && control == node->name;
}

bool TapGuard::isIgnored(const Node* node) const
{
	while (node && std::ranges::none_of(ignored, [node](const Ignored& each) {
		       return each.screen == node && scheduler().runs(each.pause);
	       })) {
		node = node->parent();
	}
	return node != nullptr;
}

} // namespace engine
