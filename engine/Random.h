#pragma once

#include <cstdint>
#include <random>

namespace engine {

// The one generator of the client: equal seeds give equal draws.
class Random {
public:
	void seed(std::uint64_t value) { generator.seed(value); }
	// From lowest to highest, both included; the lowest when there is nothing between them.
	std::int64_t whole(std::int64_t lowest, std::int64_t highest);
	// From 0 to just below 1.
	double real();

private:
	std::mt19937_64 generator;
};

Random& dice();

} // namespace engine
