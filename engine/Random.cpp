/*
 * Derives fractions and whole numbers from the generator's output.
 */
#include "engine/Random.h"

#include "engine/Single.h"

namespace engine {

std::int64_t Random::whole(std::int64_t lowest, std::int64_t highest)
{
	const double width = static_cast<double>(highest - lowest) + 1;
	return width > 1 ? lowest + static_cast<std::int64_t>(real() * width) : lowest;
}

double Random::real()
{
	constexpr double step = 1.0 / 9007199254740992.0;
	// Keeps 53 bits, as many as a double holds exactly, so the result stays below 1.
	return static_cast<double>(generator() >> 11) * step;
}

Random& dice()
{
	return single<Random>();
}

} // namespace engine
