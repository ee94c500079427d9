#pragma once

#include "engine/Geometry.h"
#include "engine/Listeners.h"
#include "engine/Node.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

// The keys that the game asks for.
enum class Key { Back = 6, Home = 36 };

// A finger never rests quite still; further than this it drags.
inline constexpr double dragDistance = 12;

// Hears touches before or after the widgets, depending on its priority.
struct TouchListener {
	std::function<bool(Point)> began; // claims the touch, or not
	std::function<void(Point)> moved = nullptr;
	std::function<void(Point)> ended = nullptr;
	// A claimed touch goes no further.
	bool swallows = false;
};

// Fingers, mouse and keyboard.
//
// A touch goes to the listeners of a priority below 0, then to the topmost node that takes touches where it fell,
// then to the listeners above 0. The node is chosen before any listener runs; once it is gone, hidden or switched
// off, the touch is over for it.
class Input {
public:
	Handle listenTouch(int priority, TouchListener listener, Life owner = Life::endless());
	// Called when a key is let go, while the scene is running.
	Handle listenKey(const Node& scene, std::function<void(Key)> listener);
	void remove(Handle handle);

	// What the window or a test reports.
	void touch(TouchPhase phase, Point point);
	void releaseKey(Key key);
	void type(std::string_view text);
	void erase();
	void compose(std::string_view unfinished);

	// The control that hears what is typed.
	void setFocus(Node* node);
	Node* focus() const { return focusLife ? focused : nullptr; }

	// The node that a touch at this point would reach.
	Node* nodeAt(Point point) const;
	// Is this the node that the finger on the screen went down on?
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
	Node* focused = nullptr;
	Life focusLife;
};

Input& input();

} // namespace engine
