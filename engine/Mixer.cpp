/*
 * Mixes all voices into 16-bit stereo frames. The public methods change voices and settings under
 * the mutex, which mix() holds for its whole buffer while it works in parts of at most 128 frames.
 * Each part moves the volumes, adds up the voices as floating point numbers, erases those that are
 * over and then limits the sum. Voices that have to go are marked as leaving and fade out first,
 * which avoids a click.
 */
#include "engine/Mixer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr std::size_t part = 128; // frames that are mixed at once
constexpr double musicFade = 0.7; // in seconds
constexpr double quickFade = 0.03;

// Moves a value towards its goal, by at most this much.
float approach(float value, float goal, double most)
{
	const auto step = static_cast<float>(most);
	// From 0.2 towards 1 by at most 0.1 gives 0.3; a goal within reach is met exactly.
	return std::clamp(goal, value - step, value + step);
}

} // namespace

void Mixer::play(SoundPtr sound, const Way& way)
{
	addVoice({.sound = std::move(sound), .way = way});
}

void Mixer::addVoice(Voice voice)
{
	constexpr std::ptrdiff_t mostEqual = 3;
	constexpr std::ptrdiff_t most = 16;
	constexpr double together = 0.03; // in seconds; nobody hears two equal sounds then
	const std::scoped_lock lock(mutex);
	const auto isSame = [&voice](const Voice& each) { return each.sound == voice.sound && !each.isLeaving; };
	const auto isEffect = [](const Voice& each) { return !each.isMusic && !each.way.loops && !each.isLeaving; };
	if (std::ranges::any_of(voices,
	                        [&](const Voice& each) { return isSame(each) && each.at < together * each.sound->rate; })) {
		return;
	}
	if (std::ranges::count_if(voices, isSame) >= mostEqual) {
		// New voices are added at the back, so the first match is the oldest. Leaving ones no
		// longer count, though they sound until they have faded.
		std::ranges::find_if(voices, isSame)->isLeaving = true;
	} else if (std::ranges::count_if(voices, isEffect) >= most) {
		std::ranges::find_if(voices, isEffect)->isLeaving = true;
	}
	voices.push_back(std::move(voice));
}

void Mixer::playMusic(SoundPtr sound)
{
	const std::scoped_lock lock(mutex);
	for (Voice& voice : voices) {
		voice.isLeaving |= voice.isMusic;
	}
	if (sound) {
		// Starts silent and rises while the old music fades, so the two overlap. A null sound only
		// ends the music.
		voices.push_back({.sound = std::move(sound), .way = {.loops = true}, .isMusic = true, .level = 0});
	}
}

void Mixer::setPaused(bool on)
{
	const std::scoped_lock lock(mutex);
	isPaused = on;
}

void Mixer::setVolumes(double music, double effects)
{
	const std::scoped_lock lock(mutex);
	musicVolume = std::clamp(music, 0.0, 1.0);
	effectsVolume = std::clamp(effects, 0.0, 1.0);
}

std::size_t Mixer::voiceCount() const
{
	const std::scoped_lock lock(mutex);
	return voices.size();
}

void Mixer::mix(std::span<Frame<std::int16_t>> frames)
{
	const std::scoped_lock lock(mutex);
	while (!frames.empty()) {
		const std::size_t count = std::min(part, frames.size());
		mixPart(frames.first(count));
		frames = frames.subspan(count);
	}
}

void Mixer::mixPart(std::span<Frame<std::int16_t>> frames)
{
	constexpr float loudest = 0.95F;
	constexpr double recovery = 0.4; // in seconds
	followVolumes(frames.size());
	std::array<Frame<float>, part> space{};
	const std::span sum = std::span(space).first(frames.size());
	for (Voice& voice : voices) {
		// Paused music isn't added, so its position stands still and it goes on from there later.
		if (!voice.isMusic || !isPaused) {
			add(voice, sum);
		}
	}
	std::erase_if(voices, [](const Voice& voice) {
		// A looping voice is never over by itself; it has to leave and fade.
		const bool isOver = !voice.way.loops && voice.at >= static_cast<double>(voice.sound->frames.size());
		return isOver || (voice.isLeaving && voice.level <= 0);
	});
	float peak = 0;
	for (const auto& [left, right] : sum) {
		peak = std::max({peak, std::abs(left), std::abs(right)});
	}
	// Falls at once but recovers slowly: a peak of 1.9 sets the gain to 0.5 for this very part,
	// and it then takes 0.2 seconds to return to 1. As gain times peak is at most 0.95, the
	// samples below fit into 16 bits.
	gain = std::min(approach(gain, 1, static_cast<double>(frames.size()) / (recovery * rate)),
	                loudest / std::max(loudest, peak));
	std::ranges::transform(sum, frames.begin(), [this](Frame<float> frame) {
		const auto whole = [this](float sample) {
			return static_cast<std::int16_t>(std::lround(32767 * gain * sample));
		};
		return Frame<std::int16_t>{whole(frame[0]), whole(frame[1])};
	});
}

void Mixer::followVolumes(std::size_t frames)
{
	constexpr float beside = 0.3F;
	constexpr double giving = 0.12; // in seconds
	constexpr double returning = 1.5;
	const double time = static_cast<double>(frames) / rate;
	const bool gives = std::ranges::any_of(voices, [](const Voice& voice) { return voice.way.isImportant; });
	// Lowers the music while an important voice is present. The times are for a full step of 1, so
	// going from 1 to 0.3 takes 0.084 seconds and returning 1.05.
	duck = approach(duck, gives ? beside : 1, time / (gives ? giving : returning));
	for (Voice& voice : voices) {
		voice.level =
		    approach(voice.level, voice.isLeaving ? 0.0F : 1.0F, time / (voice.isMusic ? musicFade : quickFade));
	}
}

void Mixer::add(Voice& voice, std::span<Frame<float>> sum)
{
	const std::vector<Frame<std::int16_t>>& frames = voice.sound->frames;
	// Frames of the sound for each mixed frame: at normal speed, a sound with half the mixer's
	// rate advances by 0.5.
	const double step = voice.way.speed * voice.sound->rate / rate;
	const double volume = voice.level * (voice.isMusic ? duck * musicVolume : effectsVolume) / 32768;
	// Only the far side gets quieter: side 0.5 gives left half the volume and leaves right at
	// full.
	const auto left = static_cast<float>(volume * std::min(1.0, 1 - voice.way.side));
	const auto right = static_cast<float>(volume * std::min(1.0, 1 + voice.way.side));
	const auto length = static_cast<double>(frames.size());
	for (Frame<float>& frame : sum) {
		if (voice.at >= length) {
			if (!voice.way.loops || frames.empty()) {
				break;
			}
			// Keeps the fraction beyond the end, so that the loop doesn't drift.
			voice.at -= length;
		}
		const auto whole = static_cast<std::size_t>(voice.at);
		const auto rest = static_cast<float>(voice.at - static_cast<double>(whole));
		const Frame<std::int16_t>& now = frames[whole];
		// Blends neighbouring frames: position 2.25 takes three quarters of frame 2 and a quarter
		// of frame 3. The last frame blends with the first in a loop, otherwise with itself.
		const Frame<std::int16_t>& next =
		    whole + 1 < frames.size() ? frames[whole + 1] : frames[voice.way.loops ? 0 : whole];
		frame[0] += left * ((1 - rest) * now[0] + rest * next[0]);
		frame[1] += right * ((1 - rest) * now[1] + rest * next[1]);
		voice.at += step;
	}
}

} // namespace engine
