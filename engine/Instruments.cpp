#include "engine/Instruments.h"

#include "engine/Noise.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <numbers>
#include <span>
#include <utility>

namespace engine {

namespace {

using Samples = std::vector<float>;

constexpr double turn = 2 * std::numbers::pi;

std::size_t countOf(double seconds, int rate)
{
	return static_cast<std::size_t>(std::max(0.0, seconds) * rate) + 1;
}

// The factor for each sample of something that loses 60 dB in this time.
double decay(double seconds, int rate)
{
	return std::exp(std::log(0.001) / (seconds * rate));
}

// Avoids a click at the end.
void fadeOut(Samples& samples, int rate)
{
	const std::size_t length = std::min(samples.size(), countOf(0.02, rate));
	for (std::size_t i = 0; i < length; ++i) {
		samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(length);
	}
}

void scaleToPeak(Samples& samples, float wanted)
{
	float peak = 1e-6F;
	for (const float sample : samples) {
		peak = std::max(peak, std::abs(sample));
	}
	for (float& sample : samples) {
		sample *= wanted / peak;
	}
}

Samples finished(Samples samples, int rate, float peak = 1)
{
	fadeOut(samples, rate);
	scaleToPeak(samples, peak);
	return samples;
}

// A plucked string: a delay line as long as one period feeds its own output back through a filter that damps the high
// partials first.
struct String {
	double ring;    // in seconds at 220 Hz; low strings ring longer
	double shine;   // how long partials at 3000 Hz ring
	double place;   // where it is plucked, as a share of its length
	double scratch; // how much of the pluck is noise
};

// The share of the previous sample in the filter of a string whose high partials ring so long.
double softnessOf(const Note& note, double shine)
{
	constexpr double high = 3000;
	const double loss = std::pow(0.001, 2 / (shine * note.frequency));
	const double product = (1 - loss) / (2 - 2 * std::cos(turn * high / note.rate));
	return 0.5 - std::sqrt(std::max(0.0, 0.25 - product));
}

Samples pluck(const Note& note, const String& string)
{
	const double ring = string.ring * std::pow(220 / note.frequency, 0.4);
	const double softness = softnessOf(note, string.shine);
	const double period = note.rate / note.frequency - softness;
	const auto length = static_cast<std::size_t>(std::max(2.0, std::floor(period - 0.3)));
	// An all-pass filter delays by the rest of the period, which is no whole sample.
	const double rest = period - static_cast<double>(length);
	const double tuning = (1 - rest) / (1 + rest);
	const double loss = std::pow(0.001, 1 / (ring * note.frequency));

	Noise noise(note.seed);
	std::vector<double> line(length);
	const double plucked = std::max(1.0, string.place * static_cast<double>(length));
	double soft = 0;
	for (std::size_t i = 0; i < length; ++i) {
		const bool isBefore = static_cast<double>(i) < plucked;
		const double shape = isBefore ? 1 : -plucked / std::max(1.0, static_cast<double>(length) - plucked);
		soft += 0.6 * (shape + string.scratch * noise() - soft);
		line[i] = soft;
	}

	Samples samples(countOf(ring * 0.8, note.rate));
	std::size_t at = 0;
	double last = 0;
	double lastIn = 0;
	double lastOut = 0;
	for (float& sample : samples) {
		const double out = line[at];
		const double damped = loss * ((1 - softness) * out + softness * last);
		last = out;
		const double tuned = tuning * (damped - lastOut) + lastIn;
		lastIn = damped;
		lastOut = tuned;
		line[at] = tuned;
		at = at + 1 == length ? 0 : at + 1;
		sample = static_cast<float>(out);
	}
	return finished(std::move(samples), note.rate);
}

Samples zither(const Note& note)
{
	return pluck(note, {.ring = 3.2, .shine = 0.8, .place = 0.14, .scratch = 0.25});
}

Samples lute(const Note& note)
{
	return pluck(note, {.ring = 1.3, .shine = 0.4, .place = 0.09, .scratch = 0.5});
}

// Something that is struck: partials that fade at their own speed.
struct Partial {
	double ratio; // of the frequency
	double strength;
	double ring;      // in seconds
	double bloom = 0; // seconds until it is loudest
};

void addPartials(Samples& samples, const Note& note, std::span<const Partial> partials)
{
	for (const Partial& partial : partials) {
		const double step = turn * partial.ratio * note.frequency / note.rate;
		if (step > 0.9 * std::numbers::pi) {
			continue;
		}
		const double fall = decay(partial.ring, note.rate);
		const double rise = partial.bloom > 0 ? decay(partial.bloom * 3, note.rate) : 0;
		double level = partial.strength;
		double missing = 1;
		// Each value of a sine follows from the two before.
		const double factor = 2 * std::cos(step);
		double before = -std::sin(step);
		double now = 0;
		for (float& sample : samples) {
			missing *= rise;
			level *= fall;
			sample += static_cast<float>(level * (1 - missing) * now);
			before = std::exchange(now, factor * now - before);
		}
	}
}

template <std::size_t count>
Samples strike(const Note& note, double seconds, const Partial (&partials)[count])
{
	Samples samples(countOf(seconds, note.rate));
	addPartials(samples, note, partials);
	return finished(std::move(samples), note.rate);
}

Samples bell(const Note& note)
{
	return strike(
	    note, 2.2,
	    {{0.5, 0.12, 1.6}, {1, 1, 2.4}, {2.01, 0.4, 1.5}, {2.98, 0.28, 0.8}, {4.17, 0.16, 0.45}, {5.43, 0.1, 0.25}});
}

Samples coin(const Note& note)
{
	return strike(note, 0.5,
	              {{1, 0.8, 0.5}, {1.48, 0.7, 0.42}, {2.09, 0.6, 0.35}, {2.56, 0.5, 0.25}, {3.39, 0.3, 0.15}});
}

Samples wood(const Note& note)
{
	Samples samples(countOf(0.16, note.rate));
	addPartials(samples, note, std::array<Partial, 3>{{{1, 1, 0.12}, {2.71, 0.45, 0.05}, {5.1, 0.2, 0.02}}});
	Noise noise(note.seed);
	double level = 0.5;
	for (float& sample : samples) {
		sample += static_cast<float>(level * noise());
		level *= decay(0.008, note.rate);
	}
	return finished(std::move(samples), note.rate);
}

// The upper partials of a gong come later than the stroke.
Samples gong(const Note& note)
{
	const Note low{note.frequency / 4, note.seconds, note.rate, note.seed};
	return strike(low, 3.6,
	              {{1, 1, 4.5},
	               {1.52, 0.5, 4},
	               {2.03, 0.7, 3.6},
	               {2.71, 0.5, 3.2, 0.02},
	               {3.37, 0.55, 3, 0.04},
	               {4.18, 0.45, 2.6, 0.08},
	               {5.09, 0.5, 2.4, 0.1},
	               {6.31, 0.4, 2, 0.14},
	               {7.72, 0.35, 1.8, 0.16},
	               {9.15, 0.3, 1.5, 0.18},
	               {11.3, 0.22, 1.3, 0.2},
	               {13.9, 0.16, 1, 0.2}});
}

// A skin whose pitch falls while it swings out, and the slap of the stick.
Samples beat(const Note& note, double frequency, double ring, double slap)
{
	Samples samples(countOf(ring, note.rate));
	Noise noise(note.seed);
	Filter skin(frequency * 7, 0.8, note.rate);
	const double fall = decay(ring, note.rate);
	const double slapFall = decay(0.05, note.rate);
	const double bendFall = decay(0.12, note.rate);
	double phase = 0;
	double level = 1;
	double bend = 0.7;
	for (float& sample : samples) {
		phase += frequency * (1 + bend) / note.rate;
		skin.push(noise());
		sample = static_cast<float>(level * (std::sin(turn * phase) + 0.3 * std::sin(turn * 1.59 * phase)) +
		                            slap * skin.band);
		level *= fall;
		bend *= bendFall;
		slap *= slapFall;
	}
	return finished(std::move(samples), note.rate);
}

Samples drum(const Note& note)
{
	return beat(note, note.frequency / 4, 0.7, 1);
}

Samples tom(const Note& note)
{
	return beat(note, note.frequency / 2, 0.28, 1.6);
}

// Blades and anvils: a short hiss and partials that don't fit together.
Samples steel(const Note& note)
{
	Samples samples(countOf(0.7, note.rate));
	addPartials(samples, note,
	            std::array<Partial, 7>{{{2, 0.7, 0.8},
	                                    {2.76, 0.6, 0.7},
	                                    {3.83, 0.6, 0.55},
	                                    {5.19, 0.5, 0.4},
	                                    {6.87, 0.45, 0.3},
	                                    {9.3, 0.35, 0.2},
	                                    {12.1, 0.3, 0.12}}});
	Noise noise(note.seed);
	Filter edge(3500, 0.7, note.rate);
	double level = 1.6;
	for (float& sample : samples) {
		edge.push(noise());
		sample += static_cast<float>(level * edge.high);
		level *= decay(0.06, note.rate);
	}
	return finished(std::move(samples), note.rate);
}

// Air: noise whose pitch rises to the note and falls again.
Samples gust(const Note& note, double resonance, double peakAt)
{
	Samples samples(countOf(note.seconds, note.rate));
	Noise noise(note.seed);
	Filter air(note.frequency, resonance, note.rate);
	for (std::size_t i = 0; i < samples.size(); ++i) {
		const double time = static_cast<double>(i) / static_cast<double>(samples.size());
		const double way = time < peakAt ? time / peakAt : (1 - time) / (1 - peakAt);
		if (i % 32 == 0) {
			air.tune(2 * note.frequency * (0.35 + 0.65 * way));
		}
		air.push(noise());
		samples[i] = static_cast<float>(way * way * air.band);
	}
	return finished(std::move(samples), note.rate);
}

Samples wind(const Note& note)
{
	return gust(note, 2.2, 0.45);
}

// Sparks, fire and splashes: begins at once and dies away.
Samples hiss(const Note& note)
{
	return gust(note, 0.8, 0.04);
}

// Wind instruments, bowed strings and voices: harmonics that last as long as the note is held.
struct Tone {
	double (*strength)(int harmonic, double frequency);
	double attack;  // in seconds
	double release; // in seconds
	double vibrato; // as a share of the frequency
	double breath;  // how much noise accompanies it
	double from;    // the pitch at the beginning, relative to the note
	double to = 1;  // the pitch at the end
};

Samples sustain(const Note& note, const Tone& tone)
{
	constexpr int most = 30;
	constexpr double trembling = 5.4; // in Hz
	constexpr float balance = 0.45F;  // a held note is louder than one that dies away
	std::array<double, most> strengths{};
	int count = 0;
	while (count < most && (count + 1) * note.frequency < std::min(7000.0, 0.42 * note.rate)) {
		strengths[count] = tone.strength(count + 1, (count + 1) * note.frequency);
		++count;
	}
	Samples samples(countOf(note.seconds + tone.release, note.rate));
	Noise noise(note.seed);
	Filter air(note.frequency * 2, 1.2, note.rate);
	double phase = 0;
	for (std::size_t i = 0; i < samples.size(); ++i) {
		const double time = static_cast<double>(i) / note.rate;
		const double held = std::clamp(time / note.seconds, 0.0, 1.0);
		const double shake = std::clamp((time - 0.2) * 4, 0.0, 1.0) * std::sin(turn * trembling * time);
		const double slide = (tone.from - 1) * std::exp(-time / 0.035) + (tone.to - 1) * held * held;
		phase += note.frequency * (1 + slide + tone.vibrato * shake) / note.rate;
		phase -= std::floor(phase);

		const double factor = 2 * std::cos(turn * phase);
		double before = 0;
		double now = std::sin(turn * phase);
		double sum = 0;
		for (int harmonic = 0; harmonic < count; ++harmonic) {
			sum += strengths[harmonic] * now;
			before = std::exchange(now, factor * now - before);
		}
		air.push(noise());
		const double rise = std::min(1.0, time / tone.attack);
		const double fall = std::clamp((note.seconds + tone.release - time) / tone.release, 0.0, 1.0);
		const double onset = 1 + 3 * std::exp(-time / 0.03);
		samples[i] =
		    static_cast<float>(rise * fall * fall * (sum * (1 + 0.1 * shake) + tone.breath * onset * air.band));
	}
	return finished(std::move(samples), note.rate, balance);
}

Samples flute(const Note& note)
{
	constexpr auto strength = [](int harmonic, double) {
		constexpr double strengths[] = {1, 0.42, 0.24, 0.09, 0.05, 0.02};
		return harmonic <= 6 ? strengths[harmonic - 1] : 0;
	};
	return sustain(note, {strength, 0.06, 0.12, 0.006, 0.1, 0.97});
}

// How much a sounding body strengthens a frequency.
double resonance(double frequency, double centre, double width)
{
	const double distance = (frequency - centre) / width;
	return 1 / (1 + distance * distance);
}

Samples fiddle(const Note& note)
{
	constexpr auto strength = [](int harmonic, double frequency) {
		const double body = 0.25 + resonance(frequency, 520, 200) + 0.9 * resonance(frequency, 1250, 350) +
		                    0.4 * resonance(frequency, 2700, 600);
		return body / harmonic;
	};
	return sustain(note, {strength, 0.09, 0.14, 0.011, 0.03, 0.95});
}

// The vowel "a" of a man or, with a smaller throat, a woman.
template <int percent>
double vowel(int harmonic, double frequency)
{
	const double throat = frequency * 100 / percent;
	const double mouth = resonance(throat, 730, 90) + 0.6 * resonance(throat, 1090, 110) +
	                     0.25 * resonance(throat, 2440, 160) + 0.1 * resonance(throat, 3400, 250);
	return mouth / std::pow(harmonic, 0.7);
}

Samples man(const Note& note)
{
	Note low = note;
	low.frequency /= 2;
	return sustain(low, {vowel<100>, 0.03, 0.12, 0.008, 0.1, 0.92, 0.94});
}

Samples lady(const Note& note)
{
	return sustain(note, {vowel<118>, 0.04, 0.14, 0.01, 0.08, 0.95, 0.97});
}

} // namespace

Instrument instrumentNamed(std::string_view name)
{
	constexpr std::pair<std::string_view, Instrument> instruments[] = {
	    {"zither", zither}, {"lute", lute}, {"flute", flute}, {"fiddle", fiddle}, {"bell", bell},
	    {"coin", coin},     {"drum", drum}, {"tom", tom},     {"gong", gong},     {"wood", wood},
	    {"steel", steel},   {"wind", wind}, {"hiss", hiss},   {"man", man},       {"lady", lady},
	};
	for (const auto& [known, instrument] : instruments) {
		if (known == name) {
			return instrument;
		}
	}
	return nullptr;
}

} // namespace engine
