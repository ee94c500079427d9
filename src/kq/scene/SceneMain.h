#pragma once

#include "kq/scene/Scene.h"

// The main city. So far the player stands before its gate.
class SceneMain : public Scene {
public:
	SceneMain();

private:
	void dtor() override {}
	void greet();
};
