/*
 * Finds sounds by name and loads them in the background, from a file or else from a score. The
 * constructor reads only the descriptions; prepare() looks for the file and makes the score when a
 * name is first used. So find() must have succeeded before load(), which fills in what loaded()
 * returns. Entries of the sources must stay in place, because work under way refers to them;
 * forget() drops only the samples.
 */
#include "engine/Sounds.h"

#include "engine/Background.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <SDL_mixer.h>
#include <SDL_thread.h>

#include <cstring>
#include <utility>

namespace engine {

namespace {

std::string fileOf(std::string_view name)
{
	// The first ending with a file wins, so an .ogg hides a .wav of the same name.
	for (const char* ending : {".ogg", ".mp3", ".wav"}) {
		if (const auto file = files().find("sounds/" + std::string(name) + ending)) {
			return *file;
		}
	}
	return "";
}

// Converts the file to the format of the audio device, which must be open. Returns null for broken files.
SoundPtr decode(const std::string& file)
{
	int rate = 0;
	Mix_QuerySpec(&rate, nullptr, nullptr);
	const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> content(SDL_RWFromFile(file.c_str(), "rb"), SDL_RWclose);
	const std::unique_ptr<Mix_Chunk, decltype(&Mix_FreeChunk)> chunk(Mix_LoadWAV_RW(content.get(), 0), Mix_FreeChunk);
	SDL_TLSCleanup(); // the error message of this thread
	if (!chunk) {
		return nullptr;
	}
	const auto sound = std::make_shared<Sound>();
	sound->rate = rate;
	// The bytes are taken as they are, which needs a device with 16 bits and two channels. An
	// incomplete last frame is left out.
	sound->frames.resize(chunk->alen / sizeof sound->frames.front());
	std::memcpy(sound->frames.data(), chunk->abuf, sound->bytes());
	return sound;
}

} // namespace

Sounds::Sounds()
{
	for (const char* const group : {"interface", "fight", "voices", "music"}) {
		const std::string file = "sounds/" + std::string(group) + ".json";
		std::string mistake;
		const auto text = files().read(file);
		const auto content = text ? readJson(*text, &mistake) : std::nullopt;
		if (!content) {
			logMistake(file + ": " + mistake);
			continue;
		}
		for (const auto& [name, description] : content->fields()) {
			// A name in two groups keeps the later description.
			sources[name].description = description;
		}
	}
}

Sounds::Source* Sounds::prepare(std::string_view name)
{
	auto source = sources.find(name);
	// Already prepared. A name with neither description nor file isn't stored, so it is looked for
	// again each time.
	if (source != sources.end() && (source->second.score || !source->second.file.empty())) {
		return &source->second;
	}
	const std::string file = fileOf(name);
	if (source == sources.end()) {
		if (file.empty()) {
			return nullptr;
		}
		source = sources.emplace(name, Source()).first;
	}
	const Value& description = source->second.description;
	source->second.file = file;
	if (!description.isNone()) {
		source->second.isImportant = description["important"].flag();
		source->second.varies = description["varies"].flag();
		source->second.score = std::make_shared<Score>(description);
	}
	return &source->second;
}

const Sounds::Traits* Sounds::find(std::string_view name)
{
	return prepare(name);
}

SoundPtr Sounds::loaded(std::string_view name) const
{
	return sources.find(name)->second.sound;
}

void Sounds::load(std::string_view name, Ready ready)
{
	Source& source = sources.find(name)->second;
	// One load at a time: a second call meanwhile returns at once, and its function isn't kept.
	if (std::exchange(source.isLoading, true)) {
		return;
	}
	// The slow work uses its own copies of file and score; only the function it returns changes
	// the source. A broken file falls back to the score, and without one the caller gets null.
	const auto work = [&source, file = source.file, score = source.score, ready = std::move(ready)](std::stop_token) {
		SoundPtr sound = file.empty() ? nullptr : decode(file);
		const bool isBroken = !sound && !file.empty();
		if (!sound && score) {
			sound = std::make_shared<Sound>(score->play());
		}
		return [&source, sound, isBroken, ready] {
			if (isBroken) {
				log("can't read the sound " + source.file);
			}
			source.isLoading = false;
			source.sound = sound;
			ready(sound);
		};
	};
	background().run(work, Life::endless());
}

void Sounds::forget(std::string_view name)
{
	if (const auto source = sources.find(name); source != sources.end()) {
		// Whoever still holds the pointer keeps the samples; the next load() makes them anew.
		source->second.sound = nullptr;
	}
}

std::map<std::string, Value> Sounds::descriptions() const
{
	std::map<std::string, Value> all;
	for (const auto& [name, source] : sources) {
		// Sounds that are only files have no description.
		if (!source.description.isNone()) {
			all.emplace(name, source.description);
		}
	}
	return all;
}

} // namespace engine
