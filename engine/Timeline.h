#pragma once

#include "engine/Layout.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Plays the animations that layout files describe.
//
//	"timelines": {"AnimationAppear": {"length": 0.4, "tracks": [
//		{"control": "Panel_Main", "property": "move", "keys": [[0, [0, 300]], [0.4, [0, 0]]]},
//		{"control": "Panel_Main", "property": "opacity", "keys": [[0, 0], [0.2, 255]]}]}}
//
// A key is a time in seconds and a value; values are interpolated between keys. The properties are move (relative to
// the control's position in the layout), scale, rotation, opacity and visible. Without a length, a timeline ends with
// its last key. With "loop": true it repeats until it is released.
class Timelines {
public:
	// Animates the newest copy of the layout, even if its controls have been moved to other parents, and starts as soon
	// as the copy is in a scene. The end callback is called once, in a later frame, also if there is no such timeline,
	// since screens wait for it. Playing a running timeline restarts it; every end callback is still called.
	void play(std::string_view layout, std::string_view action, std::function<void()> ended = nullptr);
	// Stops all timelines of the copy that is just leaving its scene, or else of the newest copy, without calling their
	// end callbacks.
	void release(std::string_view layout);
	void clear();

	void step(double elapsed);

private:
	struct Key {
		double time;
		Point value;
		bool holds; // keeps its value until the next key
	};
	struct Track {
		const Blueprint* plan;
		void (*apply)(Widget& control, Point home, Point value);
		std::vector<Key> keys;

		void show(const LayoutCopy& copy, double time) const;
	};
	struct Playing {
		std::string name;
		std::string action;
		std::shared_ptr<Layout> layout;   // null if there is no such file
		std::shared_ptr<LayoutCopy> copy; // null if the layout has not been loaded
		std::vector<Track> tracks;
		double length = 0;
		bool loops = false;
		std::vector<std::function<void()>> ended;
		double passed = 0;
		std::uint64_t started = 0;
		bool isOver = false;
	};

	static void read(Playing& playing);
	static void step(Playing& playing, double elapsed);

	std::vector<std::shared_ptr<Playing>> running;
};

Timelines& timelines();

} // namespace engine
