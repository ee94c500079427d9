#pragma once

#include "engine/Life.h"

#include <functional>

#include <memory>
#include <stop_token>
#include <vector>

namespace engine {

// Long work in threads of its own, so that frames go on meanwhile.
class Background {
public:
	Background();
	~Background();

	// The work touches nothing of the engine and stops soon when asked to. What it returns is called in a later frame,
	// if the owner is still there.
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
