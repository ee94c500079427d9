#pragma once

#include "engine/Layout.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The movements that the layout files describe, played by their names.
//
//	"timelines": {"AnimationAppear": {"length": 0.4, "tracks": [
//		{"control": "Panel_Main", "property": "move", "keys": [[0, [0, 300]], [0.4, [0, 0]]]},
//		{"control": "Panel_Main", "property": "opacity", "keys": [[0, 0], [0.2, 255]]}]}}
//
// A key is a time and a value; between two keys the value changes evenly. The properties are move (away from the place
// that the control has in its layout), scale, rotation, opacity and visible. Without a length the last key ends it;
// "loop": true begins anew until it is released.
class Timelines {
public:
	// Moves the newest tree of this layout, wherever its controls have been put, as soon as it is in a scene. The end
	// function comes once, in a later frame, also when there is no such timeline; screens wait for it. Played again
	// while it runs, a timeline begins anew, and still every end function comes.
	void play(std::string_view layout, std::string_view action, std::function<void()> ended = nullptr);
	// Stops everything of the tree that is just leaving, else of the newest; no end function comes any more.
	void release(std::string_view layout);
	void clear();

	void step(double elapsed);

private:
	struct Key {
		double time;
		Point value;
		bool holds; // until the next key
	};
	struct Track {
		std::weak_ptr<Widget> control;
		const Blueprint* plan;
		void (*apply)(Widget& control, const Blueprint& plan, Point value);
		std::vector<Key> keys;

		void show(double time) const;
	};
	struct Playing {
		std::string name;
		std::string action;
		std::shared_ptr<Layout> layout;   // none: there is no such file,
		std::shared_ptr<LayoutCopy> copy; // or nobody has loaded it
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
