#pragma once

#include "kq/layer/ClickSound.h"

#include <string_view>

// Plays the sounds and the music of screens, unless the player has switched them off.
class SoundManager {
public:
	static SoundManager& getInstance();

	void play(ClickSound sound);
	void playBtnClick() { playEffect("UI_button_dianji_01"); }
	void playBtnCloseClick() { playEffect("ui_eff_quxiao"); }
	void playBtnTabClick() { playEffect("ui_tab_click1"); }
	void playQianghua() { playEffect("tishi_qianghua_01"); }
	void playVictory() { playEffect("ui_fight_victory"); }
	void playFail() { playEffect("ui_fight_failure"); }

	void playEffect(std::string_view name);
	void playMusic(std::string_view name);
	void stopMusic();
	void pauseBackgroundMusic();
	void resumeBackgroundMusic();
	void setMusicVolume(double volume);
	void setEffectsVolume(double volume);
};
