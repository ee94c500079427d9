#pragma once

#include "engine/Node.h"
#include "engine/Palette.h"

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

class Tour;

// Shows nodes with their names side by side, row by row.
class Sheet : public engine::Scene {
public:
	explicit Sheet(engine::Size cell, engine::Color background = engine::palette::board);

	void add(const engine::NodePtr& node, std::string_view name);

private:
	const engine::Size cell;
	int count = 0;
};

// Shows the sheets with these names, and takes a picture of each.
void showSheets(Tour& tour, const std::vector<std::pair<const char*, std::shared_ptr<Sheet> (*)()>>& sheets);
