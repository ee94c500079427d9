#include "engine/TapGuard.h"

#include "engine/Node.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// How far apart a finger hits that means the same place, in points.
constexpr double fingertip = 24;

// How long it takes at most until a player must have seen what has come under his finger, in seconds.
constexpr double timeToSee = 1.5;

// The names of the control and of everything around it, since different screens have controls of the same name.
std::string pathOf(const Node& control)
{
	std::string path;
	for (const Node* node = &control; node; node = node->parent()) {
		path += node->name + "/";
	}
	return path;
}

// A timer that calls nothing. It only tells whether the time is over.
Handle timer(double seconds, Life owner = Life::endless())
{
	return scheduler().once(
	    seconds, [] {}, std::move(owner));
}

} // namespace

bool TapGuard::wouldCount(Point point, const Node* node) const
{
	if (ignoring(node)) {
		return false;
	}
	if (!follows(point)) {
		return true;
	}
	if (isSame(node)) {
		return (takesQuickTaps && node->takesQuickTaps()) || !scheduler().runs(repeatPause);
	}
	const bool closesNext = isExit && node && node->isExit() && series > 1;
	const bool isSeen = node && stranger == pathOf(*node) && !scheduler().runs(glance);
	return closesNext || isSeen;
}

bool TapGuard::begin(Point point, const Node* node)
{
	const bool counts = wouldCount(point, node);
	const std::string path = node ? pathOf(*node) : "";
	if (!follows(point)) {
		stranger.clear();
		series = 0;
	}
	++series;
	if (const Ignored* const found = ignoring(node)) {
		control.clear();
		ignoreTapsOn(*found->part, found->seconds, found->end);
	} else if (counts && node && node->reactsToTaps()) {
		control = path;
		takesQuickTaps = node->takesQuickTaps();
		isExit = node->isExit();
	} else if (!counts && isSame(node)) {
		// Who taps steadily gets through again and again.
		return false;
	}
	// Who goes on tapping while other things come under his finger must pause before he can press them, or have had the
	// time to see them. Shades don't interrupt a series, since that of the spinner can't be seen.
	if (!counts && stranger != path) {
		stranger = path;
		scheduler().cancel(glance);
		glance = timer(timeToSee);
	}
	place = point;
	prolong();
	return counts;
}

void TapGuard::forget()
{
	scheduler().cancel(pause);
	scheduler().cancel(repeatPause);
}

void TapGuard::prolong()
{
	forget();
	pause = timer(doubleClickTime);
	repeatPause = timer(repeatTime);
}

void TapGuard::resume()
{
	if (!scheduler().runs(pause)) {
		prolong();
	}
}

void TapGuard::ignoreTapsOn(const Node& part, double seconds, double longest)
{
	ignoreTapsOn(part, seconds, timer(longest, part.life()));
}

void TapGuard::ignoreTapsOn(const Node& part, double seconds, Handle end)
{
	std::erase_if(ignored, [&part](const Ignored& each) { return each.part == &part || !each.isOn(); });
	ignored.push_back({&part, seconds, timer(seconds, part.life()), end});
}

bool TapGuard::Ignored::isOn() const
{
	return scheduler().runs(pause) && scheduler().runs(end);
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
			if (each.part == node && each.isOn()) {
				return &each;
			}
		}
	}
	return nullptr;
}

} // namespace engine
