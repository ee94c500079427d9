#pragma once

#include <chrono>

namespace engine {

// Without real time, a frame waits for data that is being transferred. This limits the wait for peers that never
// answer.
class Patience {
public:
	void renew() { since = std::chrono::steady_clock::now(); }
	bool lasts() const { return std::chrono::steady_clock::now() - since < std::chrono::seconds(3); }

private:
	std::chrono::steady_clock::time_point since = std::chrono::steady_clock::now();
};

} // namespace engine
