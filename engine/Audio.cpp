/*
 * Connects named sounds with the mixer, which SDL calls from its audio thread through a hook.
 * Names are looked up first, then sounds are loaded, and a callback starts them once they are
 * there. Volumes and the name of the current music are kept here too, so they hold whether or not
 * the device is open.
 */
#include "engine/Audio.h"

#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Single.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace engine {

namespace {

void mixInto(void* mixer, Uint8* bytes, int count)
{
	// SDL gives the size in bytes, but the mixer counts in frames.
	auto* const frames = reinterpret_cast<Frame<std::int16_t>*>(bytes);
	static_cast<Mixer*>(mixer)->mix({frames, count / sizeof *frames});
}

} // namespace

Audio::~Audio()
{
	// The hook goes first, so that the audio thread no longer uses the mixer when it is destroyed
	// after this body.
	if (mixer) {
		Mix_HookMusic(nullptr, nullptr);
		Mix_CloseAudio();
		SDL_QuitSubSystem(SDL_INIT_AUDIO);
	}
}

void Audio::open()
{
	constexpr int rate = 44100;
	constexpr int channels = 2;
	constexpr int delay = 1024; // in frames
	// SDL converts what is mixed if the device wants another format. Mix_OpenAudio would leave that to the mixer.
	constexpr int allowedChanges = 0;
	if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
	    Mix_OpenAudioDevice(rate, AUDIO_S16SYS, channels, delay, nullptr, allowedChanges) != 0) {
		log("no sound: " + std::string(SDL_GetError()));
		return;
	}
	mixer.emplace(rate);
	// Hands over volumes that were set before the device was open.
	mixer->setVolumes(musicVolume, effectsVolume);
	Mix_HookMusic(mixInto, &*mixer);
}

const Sounds::Traits* Audio::find(std::string_view name)
{
	if (!sounds) {
		sounds.emplace();
	}
	// The set accepts a name only once, so a repeated request for an unknown sound stays silent.
	const Sounds::Traits* const traits = sounds->find(name);
	if (!traits && complaints.emplace(name).second) {
		logMistake("no such sound: " + std::string(name));
	}
	return traits;
}

void Audio::playMusic(std::string_view name)
{
	if (playing == name) {
		return;
	}
	stopMusic();
	// Set even for unknown names and without a device, after stopMusic() has cleared it.
	playing = name;
	if (!find(name) || !mixer) {
		return;
	}
	// Other music may have been requested by the time this is loaded. If "a" is followed by "b" at
	// once, the callback for "a" finds "b" in `playing` and only forgets "a". The callback keeps
	// its own copy of the name for this.
	sounds->load(name, [this, name = playing](const SoundPtr& sound) {
		if (playing == name) {
			mixer->playMusic(sound);
		}
		// Music is long. Only what is being played stays in memory.
		sounds->forget(name);
	});
}

void Audio::stopMusic()
{
	playing.clear();
	if (mixer) {
		mixer->playMusic(nullptr);
	}
}

void Audio::pauseMusic()
{
	if (mixer) {
		mixer->setPaused(true);
	}
}

void Audio::resumeMusic()
{
	if (mixer) {
		mixer->setPaused(false);
	}
}

void Audio::playEffect(std::string_view name, bool loops, double side)
{
	const Sounds::Traits* const traits = find(name);
	if (!mixer) {
		asked.emplace_back(name);
	} else if (!traits) {
		return;
	} else if (const SoundPtr sound = sounds->loaded(name)) {
		start(sound, *traits, loops, side);
	} else {
		sounds->load(name, [this, traits, loops, side](const SoundPtr& made) { start(made, *traits, loops, side); });
	}
}

void Audio::start(const SoundPtr& sound, const Sounds::Traits& traits, bool loops, double side)
{
	constexpr double variation = 0.07;
	// A draw of 0 gives a speed of 0.93, 0.5 gives 1, and 1 would give 1.07.
	const double speed = traits.varies ? 1 + variation * (dice().real() - 0.5) * 2 : 1;
	if (sound) {
		mixer->play(sound, {.loops = loops, .side = side, .speed = speed, .isImportant = traits.isImportant});
	}
}

void Audio::setMusicVolume(double volume)
{
	musicVolume = volume;
	if (mixer) {
		mixer->setVolumes(musicVolume, effectsVolume);
	}
}

void Audio::setEffectsVolume(double volume)
{
	effectsVolume = volume;
	if (mixer) {
		mixer->setVolumes(musicVolume, effectsVolume);
	}
}

Audio& audio()
{
	return single<Audio>();
}

} // namespace engine
