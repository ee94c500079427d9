#include "engine/TapGuard.h"

#include "engine/Node.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// How far apart a finger hits that means the same place, in points.
constexpr double fingertip = 24;

// The names of the control and of everything around it, since different screens have controls of the same name.
std::string pathOf(const Node& control)
{
	std::string path;
	for (const Node* node = &control; node; node = node->parent()) {
		path += node->name + "/";
	}
	return path;
}

} // namespace

bool TapGuard::wouldCount(Point point, const Node* node) const
{
	return !ignoring(node) && (!follows(point) || (isSame(node) && takesQuickTaps && node->takesQuickTaps()));
}

bool TapGuard::begin(Point point, const Node* node)
{
	const bool counts = wouldCount(point, node);
	if (const Ignored* const found = ignoring(node)) {
		control.reset();
		if (found->beginsAnew) {
			ignoreTapsOn(*found->part, found->seconds, true);
		}
	} else if (counts && node && node->reactsToTaps()) {
		control = pathOf(*node);
		takesQuickTaps = node->takesQuickTaps();
	} else if (!counts && isSame(node)) {
		// Who taps steadily gets through again and again.
		return false;
	}
	// Who goes on tapping while other things come under his finger must pause before he can press them. Shades don't
	// interrupt a series, since that of the spinner can't be seen.
	place = point;
	prolong();
	return counts;
}

void TapGuard::forget()
{
	scheduler().cancel(pause);
}

void TapGuard::prolong()
{
	scheduler().cancel(pause);
	pause = scheduler().once(doubleClickTime, [] {});
}

void TapGuard::resume()
{
	if (!scheduler().runs(pause)) {
		prolong();
	}
}

void TapGuard::ignoreTapsOn(const Node& part, double seconds, bool beginsAnew)
{
	std::erase_if(ignored, [](const Ignored& each) { return !scheduler().runs(each.pause); });
	const Handle over = scheduler().once(
	    seconds, [] {}, part.life());
	ignored.push_back({&part, seconds, beginsAnew, over});
}

bool TapGuard::follows(Point point) const
{
	return scheduler().runs(pause) && std::hypot(point.x - place.x, point.y - place.y) <= fingertip;
}

bool TapGuard::isSame(const Node* node) const
{
	return node && control == pathOf(*node);
}

const TapGuard::Ignored* TapGuard::ignoring(const Node* node) const
{
	for (; node; node = node->parent()) {
		for (const Ignored& each : ignored) {
			if (each.part == node && scheduler().runs(each.pause)) {
				return &each;
			}
		}
	}
	return nullptr;
}

} // namespace engine
