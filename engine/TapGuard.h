#pragma once

#include "engine/Geometry.h"
#include "engine/Handle.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {

class Node;

// Decides which taps count. Many people tap twice out of habit, and the second tap must neither do the same again nor
// press what has come under the finger since the first one. Therefore a tap that quickly follows another one at the
// same place counts only if it hits the same control again, and that control takes quick taps. Taps at other places
// count.
class TapGuard {
public:
	// Whether a tap on this node would count if it began now.
	bool admits(Point point, const Node* node) const;
	// The same for a tap that does begin.
	bool begin(Point point, const Node* node);
	// The last touch was no tap, since the finger has moved on.
	void forget();
	// Taps on this screen don't count for a moment.
	void ignoreTapsOn(const Node& screen);

private:
	bool follows(Point point) const;
	bool isSame(const Node* node) const;
	bool isIgnored(const Node* node) const;

	// The last tap. Controls are compared by their names, since lists create their cells anew after each change.
	Point place;
	std::optional<std::string> control;
	bool takesQuickTaps = false;
	// Runs for as long as the next tap quickly follows it.
	Handle pause;

	struct Ignored {
		const Node* screen;
		Handle pause;
	};
	std::vector<Ignored> ignored;
};

} // namespace engine
