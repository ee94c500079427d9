#pragma once

#include "kq/scene/Scene.h"

// The main city. So far it only shows the player's name.
class SceneMain : public Scene {
public:
	SceneMain();

private:
	void onEnter() override;
	void dtor() override {}
	void greet();
	void showSign();
	void celebrateLevels();
	static void playLevelUpAnimation();
};
