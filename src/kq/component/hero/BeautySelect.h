#pragma once

#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/LevelBeautyDM.h"

#include <vector>

// Lets the player choose up to three of his beauties for a room. Those who are in a room already can't be chosen.
//
// It works in a panel of the rooms' layout, which it doesn't close. The answer is the event
// InteractBeauty::CHOOSEBUEATYLING.
class BeautySelect : engine::Living {
public:
	explicit BeautySelect(engine::Widget& panel);

private:
	void onTap(engine::Widget& widget, const std::string& guideKey, std::function<void()> action) const;
	void fill(engine::Widget& cell, int key);
	void choose(engine::Widget& cell, int beautyIndex);
	void answer(bool ifClickOk) const;

	std::vector<BeautyPtr> called;
	// The numbers of the chosen ones, in the order of choosing.
	std::vector<int> choosebueatys;
	ScrollViewAsync scrollViewAsync;
};
