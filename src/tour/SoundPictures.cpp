/*
 * Plays every described sound into memory, writes it as a WAV file and draws all of them on one
 * sheet. showSounds starts an engine of its own, makes one Wave for each sound and saves the
 * finished sheet through the album. A Wave measures its sound once, in the constructor, and keeps
 * only the results for drawing. The frequencies come from transform, which works on a window of
 * 1024 frames for each step along the sound.
 */
#include "tour/SoundPictures.h"

#include "tour/Sheet.h"
#include "tour/Tour.h"

#include "engine/Canvas.h"
#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Sounds.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <cstdio>
#include <numbers>
#include <span>

using namespace engine;

namespace {

constexpr Size cell{240, 118};
constexpr int columns = 8;

// The fast Fourier transform of as many values as a power of two.
void transform(std::span<std::complex<float>> values)
{
	// A single value is its own transform, which ends the recursion. Halving reaches it without
	// losing a value only if the size is a power of two.
	if (values.size() < 2) {
		return;
	}
	const std::size_t half = values.size() / 2;
	std::vector<std::complex<float>> parts(values.size());
	for (std::size_t i = 0; i < half; ++i) {
		// Values with even places go to the first half and those with odd places to the second,
		// and each half is transformed alone.
		parts[i] = values[2 * i];
		parts[half + i] = values[2 * i + 1];
	}
	transform(std::span(parts).first(half));
	transform(std::span(parts).last(half));
	for (std::size_t i = 0; i < half; ++i) {
		const float angle = -std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(half);
		// Turns the odd part by its angle, then the sum and the difference give two results at
		// once. For the values 3 and 1 the angle is 0, and the results are 4 and 2.
		const auto odd = std::polar(1.0F, angle) * parts[half + i];
		values[i] = parts[i] + odd;
		values[half + i] = parts[i] - odd;
	}
}

// A sound from its beginning to its end: the waveform, and below it the strength of the frequencies from 60 to 12000
// Hz.
class Wave : public Node {
public:
	explicit Wave(const Sound& sound)
	{
		setContentSize({cell.width - 8, cell.height - 28});
		for (int x = 0; x < steps; ++x) {
			waves[x] = peakAt(sound, x);
			spectra[x] = spectrumAt(sound, x);
		}
	}

	void draw(Canvas& canvas) const override
	{
		// The waveform reaches from 54 to 90, the whole content height, and the 26 tones of 2
		// units each end at 52, so the two never overlap.
		constexpr double middle = 72;
		constexpr double height = 18;
		const double width = contentSize().width / steps;
		for (int x = 0; x < steps; ++x) {
			// Silence still leaves a line one unit high.
			const double wave = std::max(0.5, height * waves[x]);
			canvas.fill({x * width, middle - wave, width, 2 * wave}, palette::gold);
			for (int y = 0; y < tones; ++y) {
				// Maps -70 dB to black and 0 dB to the full colour. At -35 dB the strength is 0.5
				// and the shade 127, 100, 65.
				const double strength = std::clamp((spectra[x][y] + 70) / 70, 0.0, 1.0);
				if (strength > 0) {
					const auto shade = [strength](int colour) { return static_cast<int>(colour * strength); };
					canvas.fill({x * width, y * 2.0, width, 2}, {shade(255), shade(200), shade(130)});
				}
			}
		}
	}

private:
	static constexpr int steps = 116;
	static constexpr int tones = 26;

	// Returns the frames of a step, but at least as many as asked for while the sound lasts. With
	// 11600 frames, step 3 begins at 300 and has 100 frames, or 1024 for the spectrum, which then
	// overlaps the next steps. Near the end fewer may be left.
	static std::span<const Frame<std::int16_t>> partAt(const Sound& sound, int step, std::size_t least)
	{
		const std::size_t size = sound.frames.size();
		const std::size_t from = size * step / steps;
		return std::span(sound.frames).subspan(from, std::min(size - from, std::max(least, size / steps)));
	}

	static double peakAt(const Sound& sound, int step)
	{
		int peak = 0;
		for (const auto& [left, right] : partAt(sound, step, 1)) {
			peak = std::max({peak, std::abs(left), std::abs(right)});
		}
		// The lowest sample is -32768, so the peak lies between 0 and 1.
		return peak / 32768.0;
	}

	// In decibels.
	static std::array<double, tones> spectrumAt(const Sound& sound, int step)
	{
		constexpr std::size_t window = 1024;
		constexpr double lowest = 60;
		constexpr double range = 200;
		std::vector<std::complex<float>> values(window);
		const auto part = partAt(sound, step, window);
		// A part shorter than the window leaves zeros behind it, and of a longer one only the
		// beginning is measured.
		for (std::size_t i = 0; i < std::min(window, part.size()); ++i) {
			// Fades the window in from 0 and out again, because hard edges would spread each tone
			// over its neighbours.
			const float weight = 1 - std::cos(2 * std::numbers::pi_v<float> * static_cast<float>(i) / window);
			values[i] = weight * static_cast<float>(part[i][0] + part[i][1]) / 65536;
		}
		transform(values);
		std::array<double, tones> spectrum{};
		for (int tone = 0; tone < tones; ++tone) {
			// Turns a share of the range into a place in the transform, with equal ratios between
			// the tones. At a rate of 44100, share 0 is 60 Hz and gives place 1, and share 1 is
			// 12000 Hz and gives 278.
			const auto place = [&sound](double share) {
				return static_cast<std::size_t>(lowest * std::pow(range, share) * window / sound.rate);
			};
			const std::size_t from = place(static_cast<double>(tone) / tones);
			// Low tones lie closer together than the places of the transform, so each takes at
			// least one place, and neighbours may share it.
			const std::size_t to = std::max(from + 1, place((tone + 1.0) / tones));
			float strongest = 0;
			for (std::size_t i = from; i < to; ++i) {
				strongest = std::max(strongest, std::abs(values[i]));
			}
			// The tiny addend keeps the logarithm finite: silence becomes -180 dB, which draw
			// leaves black.
			spectrum[tone] = 20 * std::log10(strongest / (window / 4.0) + 1e-9);
		}
		return spectrum;
	}

	std::array<double, steps> waves{};
	std::array<std::array<double, tones>, steps> spectra{};
};

} // namespace

void showSounds(Album& album)
{
	Engine running({.application = "app"});
	files().addSearchPath("res");
	const auto descriptions = Sounds().descriptions();
	// Rounds up, so that 17 sounds take 3 rows.
	const int rows = (static_cast<int>(descriptions.size()) + columns - 1) / columns;
	Studio studio({columns * cell.width, rows * cell.height});
	director().setDesignSize({columns * cell.width, rows * cell.height});
	const auto sheet = make<Sheet>(cell, palette::ink);
	std::size_t bytes = 0;
	for (const auto& [name, description] : descriptions) {
		const Sound sound = Score(description).play();
		files().write(std::filesystem::absolute(album.folder) / (name + ".wav"), wavFile(sound));
		char title[100];
		std::snprintf(title, sizeof title, "%s  %.2f s  %.0f dB", name.c_str(), sound.seconds(), loudnessOf(sound));
		sheet->add(make<Wave>(sound), title);
		bytes += sound.bytes();
	}
	director().replaceScene(sheet);
	running.frame(0);
	running.frame(0);
	album.add("Sounds", studio);
	std::printf("%zu sounds, %.1f MB\n", descriptions.size(), static_cast<double>(bytes) / 1e6);
}
