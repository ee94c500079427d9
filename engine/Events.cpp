#include "engine/Events.h"

#include "engine/Single.h"
#include "engine/TakeOut.h"

#include <algorithm>

namespace engine {

Handle Events::listen(std::string_view name, Listener listener, int priority, Life owner)
{
	const Handle handle{++lastId};
	const auto place = std::ranges::upper_bound(entries, priority, {}, &Entry::priority);
	entries.insert(place, {handle, std::string(name), priority, std::move(owner),
	                       std::make_shared<Listener>(std::move(listener))});
	return handle;
}

void Events::remove(Handle handle)
{
	takeOut(entries, [handle](const Entry& entry) { return entry.handle == handle; });
}

void Events::dispatch(std::string_view name, const Value& data)
{
	takeOut(entries, [](const Entry& entry) { return !entry.owner; });
	std::vector<Entry> called;
	std::ranges::copy_if(entries, std::back_inserter(called),
	                     [name](const Entry& entry) { return entry.name == name; });
	for (const Entry& entry : called) {
		if (entry.owner && std::ranges::find(entries, entry.handle, &Entry::handle) != entries.end()) {
			(*entry.listener)(data);
		}
	}
}

Events& events()
{
	return single<Events>();
}

} // namespace engine
