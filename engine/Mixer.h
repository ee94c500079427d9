#pragma once

#include "engine/Sound.h"

#include <cstdint>
#include <mutex>
#include <span>
#include <vector>

namespace engine {

// Adds up everything that sounds at the same time. The audio device calls `mix` in its own thread; all other functions
// may be called meanwhile.
class Mixer {
public:
	explicit Mixer(int rate) : rate(rate) {}

	struct Way {
		bool loops = false;
		double side = 0;          // from -1, left, to 1
		double speed = 1;         // also the pitch
		bool isImportant = false; // the music gives way
	};
	// Of many equal sounds at once, only the latest few are heard.
	void play(SoundPtr sound, const Way& way);
	// Repeats the music, while the piece before fades out. Null stops it.
	void playMusic(SoundPtr sound);
	void setPaused(bool on);
	// From 0 to 1.
	void setVolumes(double music, double effects);

	void mix(std::span<Frame<std::int16_t>> frames);

	// For tests.
	std::size_t voiceCount() const;

private:
	// A sound that is being played.
	struct Voice {
		SoundPtr sound;
		Way way;
		bool isMusic = false;
		double at = 0; // in frames of the sound
		float level = 1;
		bool isLeaving = false; // it fades out
	};
	void addVoice(Voice voice);
	void mixPart(std::span<Frame<std::int16_t>> frames);
	void add(Voice& voice, std::span<Frame<float>> sum);
	void followVolumes(std::size_t frames);

	const int rate;
	mutable std::mutex mutex;
	std::vector<Voice> voices; // the oldest first
	bool isPaused = false;
	double musicVolume = 1;
	double effectsVolume = 1;
	float duck = 1; // how much of the music remains beside important sounds
	float gain = 1; // less than 1 while the sum would be too loud
};

} // namespace engine
