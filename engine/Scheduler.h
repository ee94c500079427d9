#pragma once

#include "engine/Handle.h"
#include "engine/Life.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// Timers, called in the order in which they were added.
//
// The first call comes after one period. A timer is called at most once per frame; the rest of a period carries over to
// the next one. Timers may cancel themselves and others, and a timer with an owner ends with it.
class Scheduler {
public:
	Handle every(double period, std::function<void()> call, Life owner = Life::endless());
	Handle once(double delay, std::function<void()> call, Life owner = Life::endless());
	// Cancelling twice or with an empty handle has no effect.
	void cancel(Handle handle);
	bool runs(Handle handle) const;

	void step(double elapsed);

private:
	struct Timer {
		Handle handle;
		double period;
		double passed;
		bool repeats;
		std::uint64_t started;
		Life owner;
		std::function<void()> call;
		bool cancelled = false;

		bool over() const { return cancelled || !owner; }
	};

	Handle add(double period, std::function<void()> call, Life owner, bool repeats);
	Timer* find(Handle handle) const;

	// Sorted by handle. A callback may add timers, so the entries must not move in memory.
	std::vector<std::unique_ptr<Timer>> timers;
};

Scheduler& scheduler();

} // namespace engine
