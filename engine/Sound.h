#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// What is heard at one moment on the left and on the right.
template <class Number>
using Frame = std::array<Number, 2>;

// A sound in memory, ready to be played.
struct Sound {
	int rate = 32000; // frames per second
	std::vector<Frame<std::int16_t>> frames;

	double seconds() const { return static_cast<double>(frames.size()) / rate; }
	std::size_t bytes() const { return frames.size() * sizeof frames.front(); }
};

using SoundPtr = std::shared_ptr<const Sound>;

// How loud people find the sound, in decibels below the loudest possible one. Its loudest part counts, and very low
// notes count less.
double loudnessOf(const std::vector<Frame<float>>& frames, int rate);
double loudnessOf(const Sound& sound);

// The content of a WAV file.
std::string wavFile(const Sound& sound);

} // namespace engine
