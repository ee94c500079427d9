/*
 * Lays out nodes and their labels in a grid that fills from the top left, and shows such sheets
 * one after the other.
 */
#include "tour/Sheet.h"

#include "tour/Tour.h"

#include "engine/Controls.h"
#include "engine/Director.h"

using namespace engine;

Sheet::Sheet(Size cell, Color background) : cell(cell)
{
	addChild(make<ColorLayer>(background, 255));
}

void Sheet::add(const NodePtr& node, std::string_view name)
{
	const int columns = static_cast<int>(contentSize().width / cell.width);
	// In a scene of 960 by 640 with cells of 96 by 106 there are 10 columns. The node with count
	// 12 gets column 2 and row 1, so its foot is at 240, 428. A cell must not be wider than the
	// scene, or columns would be 0.
	const Point foot{(count % columns + 0.5) * cell.width, contentSize().height - (1 + count / columns) * cell.height};
	++count;
	node->setAnchor({0.5, 0});
	node->setPosition(foot + Point{0, 18});
	addChild(node);
	const auto label = make<Text>(name, 12, palette::paper);
	label->setContentSize({cell.width, 16});
	label->setAlign(TextStyle::Align::Centre);
	label->setPosition(foot + Point{0, 8});
	addChild(label);
}

void showSheets(Tour& tour, const std::vector<std::pair<const char*, std::shared_ptr<Sheet> (*)()>>& sheets)
{
	for (const auto& [name, create] : sheets) {
		director().replaceScene(create());
		tour.wait(0.6);
		tour.picture(name);
	}
}
