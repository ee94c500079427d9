/*
 * Routes the sounds of the interface to two places. A ClickSound goes through play() to one of the
 * helpers in the header, and these end in playEffect(). Effects, and the start and stop of music,
 * go to ZKGameDataCache, while pausing, resuming and both volumes go straight to engine::audio().
 * The class keeps no state of its own.
 */
#include "kq/model/SoundManager.h"

#include "host/ZKGameDataCache.h"

#include "engine/Audio.h"
#include "engine/Single.h"

SoundManager& SoundManager::getInstance()
{
	return engine::single<SoundManager>();
}

void SoundManager::play(ClickSound sound)
{
	switch (sound) {
	case ClickSound::Button: return playBtnClick();
	case ClickSound::Close: return playBtnCloseClick();
	case ClickSound::Tab: return playBtnTabClick();
	case ClickSound::None: return;
	}
}

void SoundManager::playEffect(std::string_view name)
{
	ZKGameDataCache::getInstance().playEffect(name, false);
}

void SoundManager::playMusic(std::string_view name)
{
	ZKGameDataCache::getInstance().playMusic(name);
}

void SoundManager::stopMusic()
{
	ZKGameDataCache::getInstance().stopMusic();
}

void SoundManager::pauseBackgroundMusic()
{
	engine::audio().pauseMusic();
}

void SoundManager::resumeBackgroundMusic()
{
	engine::audio().resumeMusic();
}

void SoundManager::setMusicVolume(double volume)
{
	engine::audio().setMusicVolume(volume);
}

void SoundManager::setEffectsVolume(double volume)
{
	engine::audio().setEffectsVolume(volume);
}
