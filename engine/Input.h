#pragma once

#include "engine/Geometry.h"
#include "engine/Listeners.h"
#include "engine/TapGuard.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Node;
enum class TouchPhase;

// The values are the key codes that the game uses.
enum class Key { Back = 6, Home = 36 };

// A touch that moves further than this is a drag, in points.
inline constexpr double dragDistance = 12;

// Gets touches before the controls, or those that hit none of them, depending on its priority.
struct TouchListener {
	std::function<bool(Point)> began; // returns whether it claims the touch; only then the others are called
	std::function<void(Point)> moved = nullptr;
	std::function<void(Point)> ended = nullptr;
	// A touch that it claims reaches nobody else.
	bool swallows = false;
};

// Distributes touches and keyboard input.
//
// A touch goes to the listeners with a priority below 0 and then to the topmost node at its position that takes
// touches. The other listeners get it only if there is no such node. The node is chosen before any listener runs. It
// gets no further events of the touch once it is removed, hidden or disabled.
class Input {
public:
	Handle listenTouch(int priority, TouchListener listener, Life owner = Life::endless());
	// Called when a key is released while the scene is running.
	Handle listenKey(const Node& scene, std::function<void(Key)> listener);
	void remove(Handle handle);

	// Called by the window and by tests.
	void touch(TouchPhase phase, Point point);
	// The wheel of a mouse at this point moves the list there, as a finger does that moves by this distance.
	void scroll(Point point, Point distance);
	void releaseKey(Key key);
	void type(std::string_view text);
	void erase();
	void compose(std::string_view unfinished);

	// Whether a tap that begins here and now would count, see TapGuard. If not, nobody hears of its touch unless it
	// becomes a drag.
	bool takesTapAt(Point point) const { return taps.wouldCount(point, nodeAt(point)); }
	// Tells that a screen opens or closes. If this happens by itself, the player may just be about to press something
	// there. Therefore it takes no taps for a moment unless a tap is the reason.
	void screenChanges(const Node& screen);
	// For buttons that appear where the player may have been tapping all the time, and which cost something or can't be
	// undone. They take no taps until he has left them alone for a moment, or has seen them for two seconds.
	void showLate(const Node& button) { taps.ignoreTapsOn(button, 0.7, 2.0); }
	// Wraps a function that the current tap, if there is one, calls later: it is then the reason for what that opens.
	std::function<void()> asPartOfTap(std::function<void()> call);
	// Tells that something has come of the last tap only now, such as the reply of a slow server.
	void resumeTaps() { taps.resume(); }

	// The node that gets keyboard input.
	void setFocus(Node* node);
	Node* focus() const { return focusLife ? focused : nullptr; }

	// Returns the node that would get a touch at this point, or null.
	Node* nodeAt(Point point) const;
	// Whether the current touch belongs to this node.
	bool holds(const Node& node) const { return target == &node && targetLife; }

private:
	struct Listening {
		TouchListener listener;
		bool claimed = false;
	};
	struct KeyListening {
		const Node* scene;
		std::function<void(Key)> call;
	};

	void distribute(TouchPhase phase, Point point);
	void begin(Point point);
	static bool offer(Listeners<Listening>& listeners, Point point);
	static void tellClaimers(Listeners<Listening>& listeners, TouchPhase phase, Point point);
	void tellTarget(TouchPhase phase, Point point);
	void tell(TouchPhase phase, Point point);
	void offerDrag(Point point);
	void setTarget(Node* node);

	Listeners<Listening> beforeNodes;
	Listeners<Listening> afterNodes;
	Listeners<KeyListening> keyListeners;

	Node* target = nullptr;
	Life targetLife;
	Point start;
	bool dragged = false;
	TapGuard taps;
	bool isIgnored = false; // unless it becomes a drag
	bool isTapping = false; // while the controls hear of a tap
	Node* focused = nullptr;
	Life focusLife;
};

Input& input();

} // namespace engine
