/*
 * Starts each piece of work in its own thread and looks in every frame for finished ones, whose
 * results are then called on the main thread. Jobs whose owner is gone are asked to stop, and
 * their results are dropped.
 */
#include "engine/Background.h"

#include "engine/Engine.h"
#include "engine/Safely.h"
#include "engine/Single.h"
#include "engine/TakeOut.h"

#include <chrono>
#include <future>
#include <utility>

namespace engine {

struct Background::Job {
	Life owner;
	std::stop_source stop;
	std::future<Result> result;

	// Runs before the future is destroyed, which waits for the thread to end.
	~Job() { stop.request_stop(); }
	bool ready() const { return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
};

Background::Background()
{
	Engine::current()->pollInEveryFrame([this] { return collect(); });
}

Background::~Background() = default;

void Background::run(Work work, Life owner)
{
	std::stop_source stop;
	auto result = std::async(std::launch::async, std::move(work), stop.get_token());
	jobs.push_back(std::make_unique<Job>(std::move(owner), std::move(stop), std::move(result)));
}

bool Background::collect()
{
	for (const auto& job : jobs) {
		if (!job->owner) {
			job->stop.request_stop();
		}
	}
	for (const auto& job : takeOut(jobs, [](const auto& each) { return each->ready(); })) {
		if (job->owner) {
			// An exception thrown by the work comes out of get(), so that is guarded as well.
			safely([&] { job->result.get()(); });
		}
	}
	return !jobs.empty();
}

Background& background()
{
	return single<Background>();
}

} // namespace engine
