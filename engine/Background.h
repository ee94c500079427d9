#pragma once

#include "engine/Life.h"

#include <functional>
#include <memory>
#include <stop_token>
#include <vector>

namespace engine {

// Runs long work in threads of its own, so that frames continue meanwhile.
class Background {
public:
	Background();
	~Background();

	// The work must not use the engine and should stop soon when requested. The function that it returns is called on
	// the main thread in a later frame, if the owner still exists.
	using Result = std::function<void()>;
	using Work = std::function<Result(std::stop_token stop)>;
	void run(Work work, Life owner);

private:
	struct Job;

	bool collect();

	std::vector<std::unique_ptr<Job>> jobs;
};

Background& background();

} // namespace engine
