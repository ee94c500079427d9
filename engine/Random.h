#pragma once

#include <cstddef>
#include <cstdint>
#include <random>
#include <utility>

namespace engine {

// A random number generator that gives the same numbers for the same seed.
class Random {
public:
	void seed(std::uint64_t value) { generator.seed(value); }
	// Between both limits, inclusive. Returns the lowest if the limits are reversed.
	std::int64_t whole(std::int64_t lowest, std::int64_t highest);
	// At least 0 and less than 1.
	double real();

	// Puts the elements of a vector into a random order.
	template <class List>
	void shuffle(List& list)
	{
		for (std::size_t rest = list.size(); rest > 1; --rest) {
			std::swap(list[rest - 1], list[whole(0, static_cast<std::int64_t>(rest) - 1)]);
		}
	}

	// Draws one of the elements of a list, which isn't empty. Each is as likely as its weight.
	template <class List>
	auto draw(const List& list, auto weightOf)
	{
		double total = 0;
		for (const auto& element : list) {
			total += weightOf(element);
		}
		double rest = real() * total;
		auto drawn = list.begin();
		// Rounding could lead past the last element.
		for (auto element = list.begin(); element != list.end() && rest >= 0; ++element) {
			if (const double weight = weightOf(*element); weight > 0) {
				rest -= weight;
				drawn = element;
			}
		}
		return drawn;
	}

private:
	std::mt19937_64 generator;
};

// The generator of the client.
Random& dice();

} // namespace engine
