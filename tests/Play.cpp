#include "tests/Play.h"

#include "kq/Start.h"
#include "kq/layer/Layer.h"
#include "kq/scene/Scene.h"
#include "kq/util/Screens.h"

#include "engine/Files.h"

namespace {

class SceneOfTests : public Scene {
	void dtor() override {}
};

class LayerOfTests : public Layer {
	void dtor() override {}
};

const ScreenEntry<SceneOfTests> sceneEntry("SceneOfTests");
const ScreenEntry<LayerOfTests> layerEntry("LayerOfTests");

} // namespace

Play::Play(int edition, std::filesystem::path folder)
    : Screen({.application = "app", .writable = std::move(folder)}), edition(edition)
{
	// Lets tests open screens without starting the client.
	engine::files().addSearchPath("res");
}

void Play::start()
{
	startGame({edition, server.address, server.port()});
}

void Play::pass(double seconds)
{
	constexpr double step = 0.1;
	for (double passed = 0; passed < seconds - step / 2; passed += step) {
		running.frame(step);
	}
}

std::vector<std::string> Play::hearOut()
{
	std::vector<std::string> lines;
	while (!shown("TaskBoxSimpleUI")) {
		lines.push_back(text("T_DialogContent"));
		tap("DialogueUI");
	}
	lines.push_back(text("T_DialogContent"));
	tap("DialogueUI");
	wait(2.1);
	return lines;
}
