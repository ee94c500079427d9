/*
 * Measures how loud sounds are and writes them as WAV files. Loudness is the mean power of
 * filtered samples in the strongest of many short windows. Sounds of 16 bits are turned into
 * floats first, so that both kinds share one measure.
 */
#include "engine/Sound.h"

#include "engine/Noise.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>

namespace engine {

double loudnessOf(const std::vector<Frame<float>>& frames, int rate)
{
	constexpr double window = 0.2;  // in seconds; shorter sounds seem quieter
	constexpr double counted = 0.3; // the share of the windows that decides
	Filter rumble(150, 0.7, rate);
	Filter presence(3000, 0.7, rate);
	const auto length = static_cast<std::size_t>(window * rate);
	// The additional window takes the rest, and is there even for an empty sound. Sums are divided
	// by a full window, so a tone that fills half of one counts 3 decibels less.
	std::vector<double> powers(frames.size() / length + 1);
	for (std::size_t i = 0; i < frames.size(); ++i) {
		rumble.push((frames[i][0] + frames[i][1]) / 2);
		presence.push(rumble.high);
		const double heard = rumble.high + 0.5 * presence.band;
		powers[i / length] += heard * heard / static_cast<double>(length);
	}
	std::ranges::sort(powers, std::greater());
	// Rounded up, so at least one window stays and the division below is valid: of 7 windows, 3
	// count.
	powers.resize(static_cast<std::size_t>(std::ceil(counted * static_cast<double>(powers.size()))));
	const double power = std::accumulate(powers.begin(), powers.end(), 0.0) / static_cast<double>(powers.size());
	// The small number turns silence into -120 instead of minus infinity.
	return 10 * std::log10(power + 1e-12);
}

double loudnessOf(const Sound& sound)
{
	std::vector<Frame<float>> frames(sound.frames.size());
	std::ranges::transform(sound.frames, frames.begin(), [](Frame<std::int16_t> frame) {
		return Frame<float>{static_cast<float>(frame[0]) / 32768, static_cast<float>(frame[1]) / 32768};
	});
	return loudnessOf(frames, sound.rate);
}

std::string wavFile(const Sound& sound)
{
	constexpr unsigned channels = 2;
	constexpr unsigned bits = 16;
	std::string file;
	const auto number = [&file](std::size_t value, int bytes) {
		for (int i = 0; i < bytes; ++i) {
			// The lowest byte comes first: 300 in two bytes is 44, 1.
			file += static_cast<char>(value >> (8 * i) & 255);
		}
	};
	const std::size_t size = sound.bytes();
	const std::size_t rate = sound.rate;
	file += "RIFF";
	// Counts what follows this number: the header of 44 bytes without its first 8, and the
	// samples.
	number(36 + size, 4);
	file += "WAVEfmt ";
	number(16, 4);
	number(1, 2); // uncompressed
	number(channels, 2);
	number(rate, 4);
	number(rate * channels * bits / 8, 4);
	number(channels * bits / 8, 2);
	number(bits, 2);
	file += "data";
	number(size, 4);
	for (const Frame<std::int16_t>& frame : sound.frames) {
		number(static_cast<std::uint16_t>(frame[0]), 2);
		number(static_cast<std::uint16_t>(frame[1]), 2);
	}
	return file;
}

} // namespace engine
