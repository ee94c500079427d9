/*
 * Adds the time of each frame to the timers and calls those whose period is reached. Cancelling
 * only marks a timer; step() removes it after its loop, so callbacks can add and cancel timers
 * meanwhile.
 */
#include "engine/Scheduler.h"

#include "engine/Engine.h"
#include "engine/Safely.h"
#include "engine/Single.h"
#include "engine/TakeOut.h"

#include <algorithm>
#include <cmath>

namespace engine {

Handle Scheduler::every(double period, std::function<void()> call, Life owner)
{
	return add(period, std::move(call), std::move(owner), true);
}

Handle Scheduler::once(double delay, std::function<void()> call, Life owner)
{
	return add(delay, std::move(call), std::move(owner), false);
}

Handle Scheduler::add(double period, std::function<void()> call, Life owner, bool repeats)
{
	const Handle handle = newHandle();
	// Added at the end, which keeps the order that find() searches by, as long as newHandle()
	// gives rising ids.
	timers.push_back(
	    std::make_unique<Timer>(handle, period, 0.0, repeats, frameNumber(), std::move(owner), std::move(call)));
	return handle;
}

Scheduler::Timer* Scheduler::find(Handle handle) const
{
	const auto timer =
	    std::ranges::lower_bound(timers, handle.id, {}, [](const auto& entry) { return entry->handle.id; });
	const bool there = timer != timers.end() && (*timer)->handle == handle && !(*timer)->over();
	return there ? timer->get() : nullptr;
}

void Scheduler::cancel(Handle handle)
{
	if (Timer* timer = find(handle)) {
		timer->cancelled = true;
	}
}

bool Scheduler::runs(Handle handle) const
{
	return find(handle) != nullptr;
}

void Scheduler::step(double elapsed)
{
	// Frame times add up with rounding errors; this close to the end of a period counts as reached.
	constexpr double rounding = 1e-9;
	// An index, because a callback may add timers and so invalidate iterators. The new ones wait
	// for the next frame.
	for (std::size_t i = 0; i < timers.size(); ++i) {
		Timer& timer = *timers[i];
		if (timer.over() || timer.started == frameNumber()) {
			continue;
		}
		timer.passed += elapsed;
		if (timer.passed < timer.period - rounding) {
			continue;
		}
		// With a period of 0.1, a passed time of 0.25 leaves 0.05 and gives one call, not two. For
		// a period of 0, fmod() would return NaN.
		timer.passed =
		    timer.period > 0 ? std::max(0.0, std::fmod(timer.passed + rounding, timer.period) - rounding) : 0;
		timer.cancelled = !timer.repeats;
		// The flag is read again after the call, so a timer that cancels itself stays cancelled.
		// One that throws isn't called again.
		timer.cancelled = !safely(timer.call) || timer.cancelled;
	}
	takeOut(timers, [](const auto& timer) { return timer->over(); });
}

Scheduler& scheduler()
{
	return single<Scheduler>();
}

} // namespace engine
