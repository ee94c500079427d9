/*
 * Generates noise and filters signals one sample at a time: each `push` leaves the parts above,
 * around and below the tuned frequency in `high`, `band` and `low`.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace engine {

// White noise between -1 and 1.
class Noise {
public:
	explicit Noise(unsigned seed) : state(seed * 2654435761U + 1) {}

	double operator()()
	{
		state = state * 1664525U + 1013904223U;
		// The upper 24 bits run from 0 to 16777215. Divided by 8388608 they stay just under 2, so
		// the result never reaches 1.
		return static_cast<double>(state >> 8) / (1 << 23) - 1;
	}

private:
	std::uint32_t state;
};

// A state-variable filter: splits a signal at a frequency, which may change while it runs.
class Filter {
public:
	Filter(double frequency, double resonance, int rate) : damping(1 / resonance), rate(rate) { tune(frequency); }

	void tune(double frequency)
	{
		// The upper limit keeps the tangent finite, as it has a pole at half the sample rate.
		gain = std::tan(std::numbers::pi * std::clamp(frequency / rate, 0.0005, 0.45));
		scale = 1 / (1 + gain * (gain + damping));
	}

	void push(double input)
	{
		high = (input - (gain + damping) * first - second) * scale;
		band = gain * high + first;
		low = gain * band + second;
		first = gain * high + band;
		second = gain * band + low;
	}

	double high = 0;
	double band = 0;
	double low = 0;

private:
	double damping;
	double rate;
	double gain = 0;
	double scale = 1;
	double first = 0;
	double second = 0;
};

} // namespace engine
