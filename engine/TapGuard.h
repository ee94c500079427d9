#pragma once

#include "engine/Geometry.h"
#include "engine/Handle.h"

#include <string>
#include <vector>

namespace engine {

class Node;

// Decides which taps count. Many people tap twice out of habit, and the second tap must neither do the same again nor
// press what has come under the finger since the first one. Therefore a tap that quickly follows another one at the
// same place counts only if it hits the same control again, and that control takes quick taps. Taps at other places
// count.
//
// Who taps on and on presses what has come under his finger after a pause, or once he must have seen it. Exits are
// harmless: from the third tap on, he closes one screen after the other.
class TapGuard {
public:
	// Whether a tap on this node would count if it began now. The node is null where there is none.
	bool wouldCount(Point point, const Node* node) const;
	// The same for a tap that does begin.
	bool begin(Point point, const Node* node);

	// The last touch was no tap, since the finger has moved on.
	void forget();
	// The last tap has changed the screen only now, so that the next one follows it from now on.
	void prolong();
	// The same if so much time has passed since the tap that the player may be trying again.
	void resume();

	// Taps on this part of the screen don't count until it has been left alone for some seconds, but for `longest`
	// seconds at most.
	void ignoreTapsOn(const Node& part, double seconds = doubleClickTime, double longest = doubleClickTime);

private:
	// How long people take at most from one tap of a double click to the next, in seconds.
	static constexpr double doubleClickTime = 0.35;
	// The same control may be tapped again a little sooner, since many people tap steadily three times a second.
	static constexpr double repeatTime = 0.3;

	struct Ignored {
		const Node* part;
		double seconds;
		Handle pause;
		Handle end;

		bool isOn() const;
	};

	bool follows(Point point) const;
	bool isSame(const Node* node) const;
	void ignoreTapsOn(const Node& part, double seconds, Handle end);
	// What keeps this node from taking taps, or null.
	const Ignored* ignoring(const Node* node) const;

	// The last tap. Controls are compared by their names, since lists create their cells anew after each change. "" is
	// none.
	Point place;
	std::string control;
	bool takesQuickTaps = false;
	bool isExit = false;
	// They run for as long as the next tap quickly follows it, on any control or on the same one.
	Handle pause;
	Handle repeatPause;
	// How many taps have quickly followed each other, with this one.
	int series = 0;

	std::vector<Ignored> ignored;

	// What has come under the finger of somebody who taps on and on, and the time until he must have seen it.
	std::string stranger;
	Handle glance;
};

} // namespace engine
