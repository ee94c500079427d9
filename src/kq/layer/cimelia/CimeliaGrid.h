#pragma once

#include "kq/component/list/ScrollViewEx.h"
#include "kq/dm/LevelCimeliaDM.h"

#include <functional>
#include <string>
#include <vector>

// Shows a treasure with its level in a cell of the layout "CimeliaUI_ItemUnit", or an empty place.
void fillCimeliaCell(engine::Widget& cell, const CimeliaPtr& cimelia);

// The treasure at this place; null if it is empty.
CimeliaPtr cimeliaAt(const std::vector<CimeliaPtr>& cimelias, int place);

// The places for treasures in a bag or a melting pool.
class CimeliaGrid {
public:
	using Action = std::function<void(const CimeliaPtr& cimelia)>;

	struct Plan {
		int places;
		Action onTap;
		// For long presses, which are told from taps when the finger leaves. Without it, they are taps.
		Action onHold = nullptr;
		// The new-player guide finds a place by this key with its number.
		std::string guideKey = "";
	};
	void init(engine::ScrollView& view, Plan plan);
	void show(std::vector<CimeliaPtr> cimelias);

private:
	void update(engine::Widget& cell, int place);
	void touch(int place, engine::TouchPhase phase);

	std::vector<CimeliaPtr> cimelias;
	ScrollViewEx cells;
	Plan plan{};
	double pressedAt = 0;
};
