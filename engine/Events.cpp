/*
 * Passes each event to the listeners registered under exactly its name; all names share one list,
 * so dispatch() goes through every listener and compares.
 */
#include "engine/Events.h"

#include "engine/Single.h"

#include <utility>

namespace engine {

Handle Events::listen(std::string_view name, Listener listener, int priority, Life owner)
{
	return listeners.add({std::string(name), std::move(listener)}, std::move(owner), priority);
}

void Events::remove(Handle handle)
{
	listeners.remove(handle);
}

void Events::dispatch(std::string_view name, const Value& data)
{
	listeners.tell([&](const Listening& each) {
		if (each.name == name) {
			each.call(data);
		}
	});
}

Events& events()
{
	return single<Events>();
}

} // namespace engine
