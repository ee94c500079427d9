#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/scene/Scene.h"

#include "engine/Controls.h"
#include "engine/Director.h"

// Shown in place of screens and scenes that can't be opened, with the name of the missing one.
namespace {

void addLabel(engine::Node& node, const std::string& missing)
{
	const auto text = engine::make<engine::Text>(missing, 32);
	text->name = missing;
	engine::keepAt(*text, engine::windowMiddle);
	node.addChild(text);
}

class ScenePlaceholder : public Scene {
public:
	explicit ScenePlaceholder(const std::string& missing) { addLabel(*this, missing); }

private:
	void dtor() override {}
};

// A tap closes it.
class PlaceholderLayer : public Layer {
public:
	explicit PlaceholderLayer(const std::string& missing)
	{
		const auto cover = engine::make<engine::Button>();
		engine::fillWindow(*cover);
		engine::keepAt(*cover, engine::windowMiddle);
		onRelease(*cover, ClickSound::Close, [this] { removeFromParent(); });
		addChild(cover);
		addLabel(*this, missing);
	}
};

const ScreenEntry<ScenePlaceholder, std::string> sceneEntry("ScenePlaceholder", "SceneMissing");
const ScreenEntry<PlaceholderLayer, std::string> layerEntry("PlaceholderLayer", "MissingLayer");

} // namespace
