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
// The first call comes one period later; an entry is called at most once in a frame, and what is left of a
// period is carried on. A timer may cancel itself and any other, and one with an owner ends with its owner.
class Scheduler {
public:
	Handle every(double period, std::function<void()> call, Life owner = Life::endless());
	Handle once(double delay, std::function<void()> call, Life owner = Life::endless());
	// Cancelling twice, or none, is harmless.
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

	// Ascending by handle. A call may add timers; the others stay where they are.
	std::vector<std::unique_ptr<Timer>> timers;
};

Scheduler& scheduler();

} // namespace engine
