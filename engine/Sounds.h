#pragma once

#include "engine/Score.h"
#include "engine/Sound.h"
#include "engine/Value.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// Finds sounds by name: first among the files of the folder sounds, for example sounds/ui_item_get.ogg, then among the
// descriptions there (see Score.h).
class Sounds {
public:
	struct Traits {
		bool isImportant = false; // the music gives way
		bool varies = false;      // its pitch differs each time
	};

	// Reads the descriptions.
	Sounds();

	// Returns null if there is no such sound.
	const Traits* find(std::string_view name);
	// Returns null until the sound has been loaded. Known sounds only.
	SoundPtr loaded(std::string_view name) const;
	// Loads a known sound in the background. The callback is called in a later frame with null if the file is broken,
	// and not at all if the sound is already being loaded.
	using Ready = std::function<void(const SoundPtr& sound)>;
	void load(std::string_view name, Ready ready);
	// Loads it again at its next use. What is being played stays in memory until its end.
	void forget(std::string_view name);

	// All descriptions, by the names of their sounds.
	std::map<std::string, Value> descriptions() const;

private:
	struct Source : Traits {
		Value description;
		std::string file;
		std::shared_ptr<const Score> score; // null until the sound is used, or if it has only a file
		SoundPtr sound;
		bool isLoading = false;
	};

	Source* prepare(std::string_view name);

	std::map<std::string, Source, std::less<>> sources;
};

} // namespace engine
