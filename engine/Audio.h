#pragma once

#include "engine/Mixer.h"
#include "engine/Sounds.h"

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Plays music and effects by name (see Sounds.h). Unknown names are mistakes.
//
// Until the device has been opened, nothing is heard, but the calls are recorded for tests.
class Audio {
public:
	~Audio();

	void open();

	// Repeats the music until other music starts. The music before fades out.
	void playMusic(std::string_view name);
	void stopMusic();
	void pauseMusic();
	void resumeMusic();
	// An effect comes from the left if `side` is -1, and from the right if it is 1.
	void playEffect(std::string_view name, bool loops = false, double side = 0);
	// From 0 to 1.
	void setMusicVolume(double volume);
	void setEffectsVolume(double volume);

	// The effects played so far, oldest first, if the device isn't open, and the current music.
	const std::vector<std::string>& effects() const { return asked; }
	const std::string& music() const { return playing; }

private:
	// Returns null for unknown names, and logs each of them once.
	const Sounds::Traits* find(std::string_view name);
	void start(const SoundPtr& sound, const Sounds::Traits& traits, bool loops, double side);

	std::optional<Sounds> sounds;
	std::optional<Mixer> mixer; // while the device is open
	std::set<std::string, std::less<>> complaints;
	std::vector<std::string> asked;
	std::string playing;
	double musicVolume = 1;
	double effectsVolume = 1;
};

Audio& audio();

} // namespace engine
