/*
 * Passes requests for layouts, design files and sounds on to the engine, and keeps the sound
 * switches and the piece of music last asked for in one shared instance.
 */
#include "host/ZKGameDataCache.h"

#include "engine/Audio.h"
#include "engine/Files.h"
#include "engine/Layout.h"
#include "engine/Single.h"

using engine::audio;

ZKGameDataCache& ZKGameDataCache::getInstance()
{
	return engine::single<ZKGameDataCache>();
}

std::shared_ptr<engine::Widget> ZKGameDataCache::widgetFromFile(std::string_view path)
{
	return engine::layouts().load(path);
}

std::optional<std::string> ZKGameDataCache::getStringFromFile(std::string_view path)
{
	return engine::files().read(path);
}

void ZKGameDataCache::playEffect(std::string_view name, bool loops, double side)
{
	if (effectEnabled) {
		audio().playEffect(name, loops, side);
	}
}

void ZKGameDataCache::playMusic(std::string_view name)
{
	// Remembered even while music is off, for setMusicEnable.
	music = name;
	if (musicEnabled) {
		audio().playMusic(name);
	}
}

void ZKGameDataCache::stopMusic()
{
	music.clear();
	audio().stopMusic();
}

void ZKGameDataCache::setMusicEnable(bool enabled)
{
	// Setting the same value again must not restart the piece.
	if (musicEnabled == enabled) {
		return;
	}
	musicEnabled = enabled;
	if (!enabled) {
		audio().stopMusic();
	} else if (!music.empty()) {
		audio().playMusic(music);
	}
}

void ZKGameDataCache::setEffectEnable(bool enabled)
{
	// This concerns later effects only: nothing here stops a loop that already sounds.
	effectEnabled = enabled;
}
