/*
 * Turns a description of notes into samples. The constructor parses it once into a flat list of
 * strikes, timed in steps. From these, play() makes the sound: mix() adds up what the instruments
 * play, addEcho() follows if there is a room, and at last the result is scaled to the wanted
 * loudness. With loopSteps above 0 it is music, whose end must flow into its beginning; otherwise
 * the frames grow as needed and the silence at the end is cut.
 */
#include "engine/Score.h"

#include "engine/Log.h"
#include "engine/Noise.h"
#include "engine/Room.h"
#include "engine/Text.h"
#include "engine/Value.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <tuple>

namespace engine {

namespace {

// Targets in the decibels of loudnessOf(). The loudness of a description is added to them: -3
// gives -21 for a sound and -26 for music.
constexpr double usualLoudness = -18;
constexpr double musicLoudness = -23;

// The name's frequency, between C4 and B4.
double frequencyOf(const std::string& key)
{
	// The place of a letter is its distance from C in semitones: A is at 9, which gives 440 Hz.
	// Without a key, 2 stands for D.
	constexpr std::string_view names = "C D EF G A B";
	const std::size_t place = key.empty() ? 2 : names.find(key);
	if (place == names.npos) {
		logMistake("a sound has an unknown key: " + key);
	}
	return 261.63 * std::exp2(static_cast<double>(place % names.size()) / 12);
}

// What a word before the colon changes. read() multiplies strengths but adds sides and octaves, so
// the defaults change nothing.
struct Word {
	std::string_view name;
	double strength = 1;
	double side = 0;
	double octave = 0;
};
constexpr Word words[] = {{"pp", 0.2}, {"p", 0.35},        {"mp", 0.55},       {"mf", 0.8},       {"f", 1.1},
                          {"ff", 1.5}, {"left", 1, -0.55}, {"right", 1, 0.55}, {"low", 1, 0, -1}, {"high", 1, 0, 1}};

// A number of the scale with its octave marks, as a factor of the key's frequency. 0 for other texts.
double pitchOf(std::string_view note)
{
	constexpr int semitones[] = {0, 2, 4, 5, 7, 9, 11};
	if (note.empty() || note[0] < '1' || note[0] > '7') {
		return 0;
	}
	const auto count = [note](char mark) { return static_cast<int>(std::ranges::count(note, mark)); };
	// An octave mark changes the exponent by 1: 5' has 7 / 12 + 1, about 3 times the key's
	// frequency. Marks such as ! are left to read().
	return std::exp2(semitones[note[0] - '1'] / 12.0 + count('\'') - count(','));
}

// Loud peaks are rounded instead of cut.
float rounded(double sample)
{
	// Up to 0.6 nothing changes; above, the curve goes on with the same slope and stays within
	// 0.94, so 1.0 becomes about 0.88. play() relies on this limit to fit samples into 16 bits.
	constexpr double straight = 0.6;
	constexpr double rest = 0.34;
	const double height = std::abs(sample);
	return static_cast<float>(
	    height <= straight ? sample : std::copysign(straight + rest * std::tanh((height - straight) / rest), sample));
}

// Nothing is heard at the end of what has rung out.
void cutSilence(std::vector<Frame<float>>& frames)
{
	float peak = 0;
	for (const auto& [left, right] : frames) {
		peak = std::max({peak, std::abs(left), std::abs(right)});
	}
	// Relative to the peak, so that quiet sounds aren't cut earlier. If all samples are 0, none is
	// below this limit and the frames stay.
	const float silence = peak / 300;
	while (!frames.empty() && std::abs(frames.back()[0]) < silence && std::abs(frames.back()[1]) < silence) {
		frames.pop_back();
	}
	constexpr std::size_t fade = 256;
	for (std::size_t i = 0; i < std::min(fade, frames.size()); ++i) {
		for (float& sample : frames[frames.size() - 1 - i]) {
			sample *= static_cast<float>(i) / fade;
		}
	}
}

void addEcho(std::vector<Frame<float>>& frames, double share, int rate, bool loops)
{
	Room room(rate);
	if (loops) {
		// The echo of the end is heard at the beginning.
		const std::size_t before = frames.size() - std::min<std::size_t>(frames.size(), 3 * rate);
		// The room hears up to three seconds only to fill its delay lines; what it returns is
		// dropped.
		std::for_each(frames.begin() + static_cast<std::ptrdiff_t>(before), frames.end(),
		              [&room](const Frame<float>& frame) { room.echo(frame); });
	} else {
		constexpr double ring = 1.2;
		// Silence in which the echo can ring out; play() cuts what is too much.
		frames.resize(frames.size() + static_cast<std::size_t>(ring * rate));
	}
	for (Frame<float>& frame : frames) {
		const Frame<float> echo = room.echo(frame);
		frame[0] += static_cast<float>(share) * echo[0];
		frame[1] += static_cast<float>(share) * echo[1];
	}
}

} // namespace

Score::Score(const Value& description)
    : step(description["step"].number(0.1)), key(frequencyOf(description["key"].text())),
      room(description["room"].number()), loudness(description["loudness"].number())
{
	const Value& lines = description["lines"];
	for (const Value& line : lines.items()) {
		const Line read = this->read(line.text());
		add(read, 0, read.steps);
	}
	for (const Value& section : description["order"].items()) {
		std::vector<Line> together;
		double steps = 0;
		for (const std::string& name : split(section.text(), ' ')) {
			together.push_back(read(lines[name].text()));
			steps = std::max(steps, together.back().steps);
		}
		for (const Line& line : together) {
			add(line, loopSteps, steps);
		}
		loopSteps += steps;
	}
}

void Score::add(const Line& line, double start, double steps)
{
	// A line of 6 steps in a section of 16 begins at 0, 6 and 12, and the last time only its notes
	// before step 4 are kept. A line without steps would repeat forever.
	for (double begin = 0; begin < steps && line.steps > 0; begin += line.steps) {
		for (Strike strike : line.strikes) {
			strike.start += begin;
			if (strike.start < steps) {
				strike.start += start;
				strikes.push_back(strike);
			}
		}
	}
}

Score::Line Score::read(std::string_view text) const
{
	const std::size_t colon = std::min(text.find(':'), text.size());
	// While the words are read, the frequency holds a number of octaves; only then is it turned
	// into a factor.
	Strike common{};
	for (const std::string& name : split(text.substr(0, colon), ' ')) {
		const auto word = std::ranges::find(words, name, &Word::name);
		if (word != std::end(words)) {
			common.strength *= word->strength;
			common.side += word->side;
			common.frequency += word->octave;
		} else if (const Instrument instrument = instrumentNamed(name)) {
			common.instrument = instrument;
		} else {
			logMistake("a sound has an unknown instrument: " + name);
		}
	}
	Line line;
	if (!common.instrument) {
		logMistake("a sound has a line without an instrument: " + std::string(text));
		return line;
	}
	const double octave = std::exp2(common.frequency);
	// The first strike of the latest note or chord, all of which a - makes longer. After a rest it
	// is the end of the list, so a - only prolongs the rest: 1+3 - 0 - gives two strikes of 2
	// steps in a line of 4.
	std::size_t latest = 0;
	for (const std::string& token : split(text.substr(std::min(colon + 1, text.size())), ' ')) {
		if (token.empty() || token == "|") {
			continue;
		}
		if (token == "-") {
			std::for_each(line.strikes.begin() + static_cast<std::ptrdiff_t>(latest), line.strikes.end(),
			              [](Strike& strike) { strike.steps += 1; });
		} else {
			latest = line.strikes.size();
			for (const std::string& note : token == "0" ? std::vector<std::string>() : split(token, '+')) {
				const double pitch = pitchOf(note);
				if (pitch == 0) {
					logMistake("a sound has an unknown note: " + note);
					continue;
				}
				Strike strike = common;
				strike.start = line.steps;
				strike.frequency = key * octave * pitch;
				strike.strength *= note.find('!') == note.npos ? 1 : 1.5;
				strike.isRepeated = note.find('*') != note.npos;
				line.strikes.push_back(strike);
			}
		}
		// An unknown note takes its step too, so that the line stays in time with the others.
		line.steps += 1;
	}
	return line;
}

std::size_t Score::loopLength(int rate) const
{
	return static_cast<std::size_t>(loopSteps * step * rate);
}

std::vector<Frame<float>> Score::mix(int rate) const
{
	constexpr unsigned variants = 3;
	// Notes are often repeated.
	std::map<std::tuple<Instrument, double, double, unsigned>, std::vector<float>> played;
	const std::size_t length = loopLength(rate);
	std::vector<Frame<float>> frames(length);
	Noise chance(7);
	unsigned count = 0;
	const auto add = [&](const Strike& strike, double start, double seconds, double strength) {
		const unsigned seed = ++count % variants;
		std::vector<float>& samples = played[{strike.instrument, strike.frequency, seconds, seed}];
		if (samples.empty()) {
			samples = strike.instrument({strike.frequency, seconds, rate, seed});
		}
		// Nobody plays like a clock.
		const double late = length > 0 ? 0.006 * (1 + chance()) : 0;
		const double loud = strength * (1 + 0.12 * chance());
		// The squares of both factors add up to that of the loudness, so a note keeps its power
		// wherever it stands: a side of 0 gives 0.71 for each, 0.55 gives 0.47 and 0.88.
		const auto left = static_cast<float>(loud * std::sqrt((1 - strike.side) / 2));
		const auto right = static_cast<float>(loud * std::sqrt((1 + strike.side) / 2));
		auto at = static_cast<std::size_t>((start + late) * rate);
		if (length == 0) {
			frames.resize(std::max(frames.size(), at + samples.size()));
		}
		for (const float sample : samples) {
			// What rings at the end of music is heard at its beginning.
			at = at >= frames.size() ? at - frames.size() : at;
			frames[at][0] += left * sample;
			frames[at][1] += right * sample;
			++at;
		}
	};
	for (const Strike& strike : strikes) {
		const double seconds = strike.steps * step;
		// A repeated note of 0.35 seconds is struck 4 times, for 0.0875 seconds each. It must be
		// at least 1, as it divides below.
		const int times = strike.isRepeated ? std::max(1, static_cast<int>(std::lround(seconds / 0.085))) : 1;
		for (int i = 0; i < times; ++i) {
			add(strike, strike.start * step + i * seconds / times, seconds / times,
			    strike.strength * (i > 0 ? 0.7 : 1));
		}
	}
	return frames;
}

Sound Score::play(int rate) const
{
	std::vector<Frame<float>> frames = mix(rate);
	const bool loops = loopSteps > 0;
	if (room > 0) {
		addEcho(frames, room, rate, loops);
	}
	// Music keeps its exact length, or its repetition would lose the beat.
	if (!loops) {
		cutSilence(frames);
	}
	const double wanted = loudness + (loops ? musicLoudness : usualLoudness);
	// Measured after echo and cut, because both change the loudness. Being 6 decibels too quiet
	// gives a factor of about 2.
	const double scale = std::pow(10, (wanted - loudnessOf(frames, rate)) / 20);
	Sound sound{.rate = rate};
	sound.frames.reserve(frames.size());
	for (const auto& [left, right] : frames) {
		const auto whole = [scale](float sample) {
			return static_cast<std::int16_t>(std::lround(32767 * rounded(scale * sample)));
		};
		sound.frames.push_back({whole(left), whole(right)});
	}
	return sound;
}

} // namespace engine
