#pragma once

#include "engine/Handle.h"
#include "engine/Life.h"
#include "engine/TakeOut.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

// A list of listeners that may be changed while they are called: removed ones are skipped, and new ones are called from
// the next time on.
template <class T>
class Listeners {
public:
	// A lower priority is called first, equal priorities in the order of adding.
	Handle add(T listener, Life owner, int priority = 0)
	{
		dropEnded();
		const auto place = std::ranges::upper_bound(all, priority, {}, [](const auto& each) { return each->priority; });
		const Handle handle = newHandle();
		all.insert(place, std::make_shared<Entry>(handle, priority, std::move(owner), std::move(listener)));
		return handle;
	}

	void remove(Handle handle)
	{
		for (const auto& gone : takeOut(all, [handle](const auto& each) { return each->handle == handle; })) {
			gone->owner = {};
		}
	}

	template <class Call>
	void tell(Call call)
	{
		dropEnded();
		for (const auto& each : std::vector(all)) {
			if (each->owner) {
				call(each->listener);
			}
		}
	}

	bool isEmpty() const
	{
		return std::ranges::none_of(all, [](const auto& each) { return static_cast<bool>(each->owner); });
	}

private:
	struct Entry {
		Handle handle;
		int priority;
		Life owner;
		T listener;
	};

	// Those whose owner's life has ended. Some lists are hardly ever told of anything, so adding drops them, too.
	void dropEnded()
	{
		takeOut(all, [](const auto& each) { return !each->owner; });
	}

	std::vector<std::shared_ptr<Entry>> all;
};

} // namespace engine
