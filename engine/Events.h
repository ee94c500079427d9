#pragma once

#include "engine/Listeners.h"
#include "engine/Value.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

// Events that everybody can hear by their name. The host reports what happened in its scenes this way.
class Events {
public:
	using Listener = std::function<void(const Value& data)>;

	// The lower priority hears first, equal ones in the order of listening. A listener stays until it is removed or
	// its owner has gone; the change of scenes alone does not end it.
	Handle listen(std::string_view name, Listener listener, int priority = 1, Life owner = Life::endless());
	// Removing twice, or none, is harmless.
	void remove(Handle handle);
	// Every listener has been called when this returns. Who is added meanwhile waits for the next event.
	void dispatch(std::string_view name, const Value& data = {});

private:
	struct Listening {
		std::string name;
		Listener call;
	};

	Listeners<Listening> listeners;
};

Events& events();

// Raised after every frame, drawn or not.
inline constexpr std::string_view afterDraw = "director_after_draw";
// The window has another shape now.
inline constexpr std::string_view windowResized = "window_resized";

} // namespace engine
