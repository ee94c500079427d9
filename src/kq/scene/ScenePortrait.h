#pragma once

#include "kq/scene/Scene.h"

// The splash screen: two pictures, followed by the launcher or, in editions without updates, by the loading of the
// game.
class ScenePortrait : public Scene {
public:
	ScenePortrait();

private:
	void dtor() override {}
	void showLogo1Back();
	void showLogo2Back();
	engine::NodePtr show(const char* picture);
};
