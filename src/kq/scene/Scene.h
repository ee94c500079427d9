#pragma once

#include "kq/layer/ScreenBase.h"

// What the client's scenes have in common, whatever engine scene they stand on.
class SceneHooks : public ScreenBase {
protected:
	explicit SceneHooks(engine::Node& self) : ScreenBase(self, "Scene") {}
	void handle(engine::NodeEvent event) override;

	// Builds the scene step by step behind the loading overlay. What is left of it when the scene goes is not done.
	void load(std::vector<std::function<void()>> steps, std::function<void()> finish = nullptr);
};

class Scene : public engine::Scene, public SceneHooks {
public:
	Scene() : SceneHooks(static_cast<engine::Node&>(*this)) {}
};
