/*
 * Makes an echo frame by frame. On each side, all combs hear the same input and their outputs are
 * added; the passes then follow one after the other and blur the sum. The state is in the lines,
 * so frames must come in order.
 */
#include "engine/Room.h"

namespace engine {

Room::Room(int rate)
{
	// In seconds. The two sides differ, so that the room seems wide.
	constexpr double combs[] = {0.0297, 0.0331, 0.0371, 0.0411};
	constexpr double passes[] = {0.0050, 0.0117};
	constexpr double apart = 0.0011;
	for (int side = 0; side < 2; ++side) {
		const auto line = [&](double seconds) {
			// The 1 keeps a line from being empty. At a rate of 32000, the first comb has 951
			// samples on the left and 986 on the right.
			return Line{std::vector<float>(static_cast<std::size_t>((seconds + side * apart) * rate) + 1)};
		};
		for (const double seconds : combs) {
			sides[side].combs.push_back(line(seconds));
		}
		for (const double seconds : passes) {
			sides[side].passes.push_back(line(seconds));
		}
	}
}

float Room::combine(Line& line, float heard)
{
	// Must stay below 1, or the echo wouldn't die away.
	constexpr float kept = 0.8F;
	constexpr float softness = 0.35F;
	float& sample = line.samples[line.at];
	line.at = line.at + 1 == line.samples.size() ? 0 : line.at + 1;
	const float out = sample;
	line.soft += (1 - softness) * (out - line.soft);
	sample = heard + kept * line.soft;
	return out;
}

float Room::spread(Line& line, float heard)
{
	constexpr float share = 0.5F;
	float& sample = line.samples[line.at];
	line.at = line.at + 1 == line.samples.size() ? 0 : line.at + 1;
	const float before = sample;
	sample = heard + share * before;
	return before - share * sample;
}

Frame<float> Room::echo(Frame<float> heard)
{
	// With the quarter added below, a side hears half of itself and a quarter of the other.
	const float middle = (heard[0] + heard[1]) / 4;
	Frame<float> echoes{};
	for (int side = 0; side < 2; ++side) {
		for (Line& comb : sides[side].combs) {
			echoes[side] += combine(comb, middle + heard[side] / 4);
		}
		for (Line& pass : sides[side].passes) {
			echoes[side] = spread(pass, echoes[side]);
		}
	}
	return echoes;
}

} // namespace engine
