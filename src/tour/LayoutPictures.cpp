/*
 * Loads the layout files of the client one by one, without the code of their screens, and adds a
 * picture of each to the album. It runs an engine of its own and needs no account. Panels that
 * would be invisible are outlined before the scene is shown.
 */
#include "tour/LayoutPictures.h"

#include "tour/Tour.h"

#include "host/MissingArt.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Layout.h"
#include "engine/Palette.h"

#include <algorithm>
#include <vector>

using namespace engine;

namespace {

// Searches the tree from the top and marks each panel that has neither children nor a colour.
void outlineEmptyPanels(Node& node)
{
	auto* const panel = dynamic_cast<Panel*>(&node);
	// A panel with a colour or with children can be seen or has content of its own, so it needs no
	// outline.
	const bool isHolder = panel && panel->children().empty() && panel->color == Color();
	if (isHolder) {
		const auto outline = make<Panel>();
		outline->setContentSize(panel->contentSize());
		outline->setBackground(palette::board, 80);
		outline->setRim(palette::ash);
		const auto name = make<Text>(panel->name, 14, palette::ash);
		name->setAlign(TextStyle::Align::Centre);
		name->setAnchor({0, 0});
		name->setContentSize(panel->contentSize());
		outline->addChild(name);
		panel->addChild(outline);
		// The outline is now the panel's only child, so there is nothing further down to search.
		return;
	}
	for (const NodePtr& child : node.children()) {
		outlineEmptyPanels(*child);
	}
}

} // namespace

void showLayouts(Album& album)
{
	Engine running({.application = "app"});
	files().addSearchPath("res");
	paintMissingArt();
	Studio studio(album.size);
	std::vector<std::string> names;
	for (const auto& file : std::filesystem::directory_iterator("app/res/UIStudio/UI")) {
		if (file.path().extension() == ".json" && file.path().stem() != "Styles") {
			names.push_back(file.path().stem().string());
		}
	}
	// The directory gives its files in no fixed order; sorting keeps the album the same from run
	// to run.
	std::ranges::sort(names);
	for (const std::string& name : names) {
		const auto scene = make<Scene>();
		// Added before the layout, so that it lies behind it.
		scene->addChild(make<ColorLayer>(Color{70, 74, 84}, 255));
		const auto root = layouts().load(name);
		outlineEmptyPanels(*root);
		scene->addChild(root);
		director().replaceScene(scene);
		// A frame of no duration brings the new scene in without moving time on.
		running.frame(0);
		album.add(name, studio);
	}
}
