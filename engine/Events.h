#pragma once

#include "engine/Listeners.h"
#include "engine/Value.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

// Global events, identified by their names. The host uses them to report what happens in its scenes.
class Events {
public:
	using Listener = std::function<void(const Value& data)>;

	// Listeners with a lower priority are called first, those with equal priority in the order in which they were
	// added. A listener stays until it is removed or its owner ends, also when the scene changes.
	Handle listen(std::string_view name, Listener listener, int priority = 1, Life owner = Life::endless());
	// Removing twice or with an empty handle has no effect.
	void remove(Handle handle);
	// Calls all listeners before it returns. Listeners added meanwhile get the next event.
	void dispatch(std::string_view name, const Value& data = {});

private:
	struct Listening {
		std::string name;
		Listener call;
	};

	Listeners<Listening> listeners;
};

Events& events();

// Raised after every frame, even if nothing was drawn.
inline constexpr std::string_view afterDraw = "director_after_draw";
// Raised after the size of the window in points has changed.
inline constexpr std::string_view windowResized = "window_resized";

} // namespace engine
