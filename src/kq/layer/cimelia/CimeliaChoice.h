#pragma once

#include "kq/component/list/ScrollViewEx.h"
#include "kq/dm/LevelCimeliaDM.h"

#include <functional>
#include <vector>

// A list of treasures of which the player chooses some. Each tap on one chooses it or gives it back.
class CimeliaChoice {
public:
	// `onChange` is called after each tap that has changed the choice.
	void init(engine::ScrollView& view, int most, std::function<void()> onChange = nullptr);
	// Empty places are null. Chosen treasures that are no longer there are forgotten.
	void show(std::vector<CimeliaPtr> offered);

	const std::vector<CimeliaPtr>& chosen() const { return selected; }
	void choose(std::vector<CimeliaPtr> cimelias);
	// Counts from 1, in the order in which they were chosen.
	void giveBack(int number);

private:
	void update(engine::Widget& cell, const CimeliaPtr& cimelia);
	void toggle(const CimeliaPtr& cimelia);
	void changed();

	std::vector<CimeliaPtr> offered;
	std::vector<CimeliaPtr> selected;
	ScrollViewEx cells;
	std::size_t limit = 0;
	std::function<void()> onChange;
};
