#include "engine/Audio.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>

namespace engine {

namespace {

int mixerVolume(double volume)
{
	return static_cast<int>(std::clamp(volume, 0.0, 1.0) * MIX_MAX_VOLUME);
}

} // namespace

Audio::~Audio()
{
	piece.reset();
	chunks.clear();
	if (device == Device::Open) {
		Mix_CloseAudio();
		SDL_QuitSubSystem(SDL_INIT_AUDIO);
	}
}

// Tests and the tour run without sound.
bool Audio::isOpen()
{
	if (device == Device::Unknown) {
		const bool opened = Engine::current()->settings.realTime && SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
		                    Mix_OpenAudio(MIX_DEFAULT_FREQUENCY, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
		device = opened ? Device::Open : Device::Silent;
	}
	return device == Device::Open;
}

std::string Audio::fileOf(std::string_view name)
{
	for (const char* ending : {".ogg", ".mp3", ".wav"}) {
		if (const auto file = files().find("sound/" + std::string(name) + ending)) {
			return *file;
		}
	}
	return "";
}

void Audio::complain(std::string_view name)
{
	if (complaints.emplace(name).second) {
		log("no such sound: " + std::string(name));
	}
}

void Audio::playMusic(std::string_view name)
{
	if (playing == name) {
		return;
	}
	stopMusic();
	playing = name;
	if (!isOpen()) {
		return;
	}
	piece.reset(Mix_LoadMUS(fileOf(name).c_str()), Mix_FreeMusic);
	if (piece) {
		Mix_PlayMusic(piece.get(), -1);
	} else {
		complain(name);
	}
}

void Audio::stopMusic()
{
	playing.clear();
	piece.reset();
}

void Audio::pauseMusic()
{
	if (isOpen()) {
		Mix_PauseMusic();
	}
}

void Audio::resumeMusic()
{
	if (isOpen()) {
		Mix_ResumeMusic();
	}
}

void Audio::playEffect(std::string_view name, bool loops)
{
	asked.emplace_back(name);
	if (!isOpen()) {
		return;
	}
	auto chunk = chunks.find(name);
	if (chunk == chunks.end()) {
		chunk =
		    chunks.emplace(name, std::shared_ptr<Mix_Chunk>(Mix_LoadWAV(fileOf(name).c_str()), Mix_FreeChunk)).first;
	}
	if (chunk->second) {
		Mix_PlayChannel(-1, chunk->second.get(), loops ? -1 : 0);
	} else {
		complain(name);
	}
}

void Audio::setMusicVolume(double volume)
{
	if (isOpen()) {
		Mix_VolumeMusic(mixerVolume(volume));
	}
}

void Audio::setEffectsVolume(double volume)
{
	if (isOpen()) {
		Mix_Volume(-1, mixerVolume(volume));
	}
}

Audio& audio()
{
	return single<Audio>();
}

} // namespace engine
