#include "engine/Background.h"

#include "engine/Engine.h"
#include "engine/Single.h"

#include <algorithm>
#include <chrono>
#include <future>
#include <iterator>
#include <utility>

namespace engine {

struct Background::Job {
	Life owner;
	std::stop_source stop;
	std::future<Result> result;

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
	const auto ready = std::ranges::stable_partition(jobs, [](const auto& job) { return !job->ready(); });
	const std::vector finished(std::move_iterator(ready.begin()), std::move_iterator(ready.end()));
	jobs.erase(ready.begin(), ready.end());
	for (const auto& job : finished) {
		if (job->owner) {
			job->result.get()();
		}
	}
	return !jobs.empty();
}

Background& background()
{
	return single<Background>();
}

} // namespace engine
