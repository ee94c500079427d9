#include "kq/layer/Placeholder.h"

#include "kq/layer/Layer.h"
#include "kq/scene/Scene.h"

#include "engine/Controls.h"

namespace {

void label(engine::Node& node, std::string_view name)
{
	const engine::Size window = node.contentSize();
	const auto text = engine::make<engine::Text>(std::string(name), 32);
	text->name = name;
	text->setPosition({window.width / 2, window.height / 2});
	node.addChild(text);
}

class PlaceholderScene : public Scene {
public:
	explicit PlaceholderScene(std::string_view name) { label(*this, name); }

private:
	void dtor() override {}
};

class PlaceholderLayer : public Layer {
public:
	explicit PlaceholderLayer(std::string_view name)
	{
		const auto cover = engine::make<engine::Button>("", contentSize());
		cover->setPosition({contentSize().width / 2, contentSize().height / 2});
		onRelease(*cover, ClickSound::Close, [this] { removeFromParent(); });
		addChild(cover);
		label(*this, name);
	}
};

} // namespace

engine::NodePtr placeholderFor(std::string_view name)
{
	if (name.starts_with("Scene")) {
		return engine::make<PlaceholderScene>(name);
	}
	return engine::make<PlaceholderLayer>(name);
}
