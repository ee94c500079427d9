/*
 * Animates the controls of a layout copy by the timelines of its layout. play reads a description
 * into tracks of keys and puts it on the running list; step moves the timelines on by the elapsed
 * seconds, sets the interpolated values on the controls and calls the end callbacks. release and
 * clear only mark timelines as over, and step takes them off the list after its loop.
 */
#include "engine/Timeline.h"

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Safely.h"
#include "engine/Single.h"
#include "engine/TakeOut.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

namespace engine {

namespace {

using Apply = void (*)(Widget& control, Point home, Point value);

// Only move needs the home position. Rotation, opacity and visible are single numbers and read x.
const std::map<std::string_view, Apply> properties{
    {"move", [](Widget& control, Point home, Point value) { control.setPosition(home + value); }},
    {"scale", [](Widget& control, Point, Point value) { control.setScale(value.x, value.y); }},
    {"rotation", [](Widget& control, Point, Point value) { control.setRotation(value.x); }},
    {"opacity", [](Widget& control, Point, Point value) { control.setOpacity(value.x); }},
    {"visible", [](Widget& control, Point, Point value) { control.setVisible(value.x != 0); }},
};

} // namespace

void Timelines::play(std::string_view name, std::string_view action, std::function<void()> ended)
{
	auto playing = std::make_shared<Playing>();
	playing->name = layoutName(name);
	playing->action = action;
	playing->layout = layouts().find(name);
	playing->copy = playing->layout ? playing->layout->newestCopy() : nullptr;
	// step skips a timeline in the frame in which it was started, so even one of length 0 ends in
	// a later frame.
	playing->started = frameNumber();
	read(*playing);
	// A restart takes over the callbacks that still wait for the old run, and they are called when
	// the new one ends.
	for (const auto& other : running) {
		if (!other->isOver && other->copy == playing->copy && other->name == playing->name && other->action == action) {
			playing->ended = std::exchange(other->ended, {});
			other->isOver = true;
		}
	}
	if (ended) {
		playing->ended.push_back(std::move(ended));
	}
	running.push_back(std::move(playing));
}

void Timelines::read(Playing& playing)
{
	const Value& timeline = playing.layout ? playing.layout->timelines[playing.action] : Value();
	// The tracks stay empty and the length 0, so the timeline ends as soon as step gets to advance
	// it, and its callbacks are called.
	if (!timeline) {
		log("no timeline \"" + playing.action + "\" in layout \"" + playing.name + "\"");
		return;
	}
	for (const Value& described : timeline["tracks"].items()) {
		const std::string& name = described["control"].text();
		const auto property = properties.find(described["property"].text());
		const Blueprint* plan = playing.layout->root.find(name);
		if (!plan || property == properties.end()) {
			log("layout \"" + playing.name + "\": the timeline \"" + playing.action + "\" can't change the " +
			    described["property"].text() + " of the control \"" + name + "\"");
			continue;
		}
		Track track{plan, property->second, {}};
		for (const Value& key : described["keys"].items()) {
			const Value& value = key[2];
			const bool isFlag = value.kind() == Value::Kind::Flag;
			const double number = isFlag ? value.flag() : value.number();
			// A single number counts for both coordinates: the key [0.2, 255] gives the point
			// (255, 255) at 0.2 seconds.
			const Point point = value.size() > 0 ? Point{value[1].number(), value[2].number()} : Point{number, number};
			track.keys.push_back({key[1].number(), point, isFlag});
			playing.length = std::max(playing.length, track.keys.back().time);
		}
		// Keys of the same time keep their order in the file, so two of them make a jump from the
		// first value to the second.
		std::ranges::stable_sort(track.keys, {}, &Key::time);
		// show reads a first key without checking, so a track without keys must not get in.
		if (!track.keys.empty()) {
			playing.tracks.push_back(std::move(track));
		}
	}
	playing.length = std::max(0.0, timeline["length"].number(playing.length));
	playing.loops = timeline["loop"].flag();
}

void Timelines::Track::show(const LayoutCopy& copy, double time) const
{
	const std::shared_ptr<Widget> widget = copy.control(*plan);
	if (!widget) {
		return;
	}
	// The next key is later than the time and the one before it is not, so the division below is
	// never by zero. With the keys 0 at 0 s and 255 at 0.2 s, the time 0.05 gives the share 0.25
	// and the value 63.75. Outside the keys, the nearest one counts.
	const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
	const Key& from = next == keys.begin() ? *next : *std::prev(next);
	const bool still = next == keys.begin() || next == keys.end() || from.holds;
	const double share = still ? 0 : (time - from.time) / (next->time - from.time);
	apply(*widget, copy.home(*plan, *widget), still ? from.value : from.value + (next->value - from.value) * share);
}

void Timelines::step(double elapsed)
{
	// An end callback may play, release and clear timelines.
	const std::vector<std::shared_ptr<Playing>> all = running;
	for (const auto& playing : all) {
		if (!playing->isOver && playing->started < frameNumber()) {
			step(*playing, elapsed);
		}
	}
	takeOut(running, [](const auto& playing) { return playing->isOver; });
}

void Timelines::step(Playing& playing, double elapsed)
{
	// Time stands still while the copy isn't running. Once it is gone, the timeline is over
	// without calling its callbacks.
	if (playing.copy && !playing.copy->isRunning()) {
		playing.isOver = !playing.copy->isThere();
		return;
	}
	// Sums of frame times can fall just short of the length: ten times 0.1 adds up to slightly
	// less than 1.
	constexpr double rounding = 1e-9;
	playing.passed += elapsed;
	const bool atEnd = playing.passed >= playing.length - rounding;
	if (atEnd) {
		// A loop keeps what exceeds its length, so 0.45 of 0.4 seconds goes on at 0.05. Otherwise
		// the time stops exactly at the end, and the last values are shown in full.
		playing.passed =
		    playing.loops && playing.length > 0 ? std::fmod(playing.passed, playing.length) : playing.length;
	}
	for (const Track& track : playing.tracks) {
		if (playing.copy) {
			track.show(*playing.copy, playing.passed);
		}
	}
	if (atEnd) {
		// Set before the callbacks, so that one that plays the same timeline again gets a fresh
		// run and leaves the remaining callbacks here. A loop calls them after its first round
		// only.
		playing.isOver = !playing.loops;
		// A callback may release the timeline, which drops the remaining callbacks.
		while (!playing.ended.empty()) {
			// Taken off the list before the call, because the callback may clear the list.
			const std::function<void()> call = std::move(playing.ended.front());
			playing.ended.erase(playing.ended.begin());
			safely(call);
		}
	}
}

void Timelines::release(std::string_view name)
{
	const std::shared_ptr<Layout> layout = layouts().find(name);
	const std::shared_ptr<LayoutCopy> copy = layout ? layout->leavingOrNewestCopy() : nullptr;
	for (const auto& playing : running) {
		// Other copies of the same layout keep their timelines.
		if (playing->name == layoutName(name) && playing->copy == copy) {
			playing->isOver = true;
			playing->ended.clear();
		}
	}
}

void Timelines::clear()
{
	for (const auto& playing : running) {
		playing->isOver = true;
		playing->ended.clear();
	}
}

Timelines& timelines()
{
	return single<Timelines>();
}

} // namespace engine
