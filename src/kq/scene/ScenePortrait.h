#pragma once

#include "kq/scene/Scene.h"

// The splash: two pictures, one after the other, then the launcher or the loading of the game.
class ScenePortrait : public Scene {
public:
	ScenePortrait();

private:
	void dtor() override {}
	void showLogo1Back();
	void showLogo2Back();
	engine::NodePtr show(const char* picture);
};
