#pragma once

#include <chrono>

namespace engine {

// On a clock that only frames move, a frame waits for what is on its way, but not for somebody who never answers.
class Patience {
public:
	void renew() { since = std::chrono::steady_clock::now(); }
	bool lasts() const { return std::chrono::steady_clock::now() - since < std::chrono::seconds(1); }

private:
	std::chrono::steady_clock::time_point since = std::chrono::steady_clock::now();
};

} // namespace engine
