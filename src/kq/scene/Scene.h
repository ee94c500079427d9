#pragma once

#include "kq/layer/ScreenBase.h"

// What all scenes of the client have in common, whichever scene class of the engine they derive from.
class SceneHooks : public ScreenBase {
protected:
	explicit SceneHooks(engine::Node& self) : ScreenBase(self, "Scene") {}
	void handle(engine::NodeEvent event) override;

	// Builds the scene step by step behind the loading overlay. Steps that remain when the scene leaves are dropped.
	void load(std::vector<std::function<void()>> steps, std::function<void()> finish = nullptr);
};

class Scene : public engine::Scene, public SceneHooks {
public:
	Scene() : SceneHooks(static_cast<engine::Node&>(*this)) {}
};
