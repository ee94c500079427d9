#pragma once

#include "kq/layer/ClickSound.h"
#include "kq/model/reddots/Dots.h"

#include "engine/Widget.h"

#include <functional>
#include <string>
#include <vector>

// A button that shows one of several pages of a screen. In the layout it is a check box, see the style "tab".
struct Tab {
	std::string button = "";
	// The button itself, in place of its name, for tabs that are cells of a list.
	engine::Widget* widget = nullptr;
	// Visible only while the tab is selected. Empty if `show` creates the page.
	std::string panel = "";
	std::function<void()> show = nullptr;
	// The new-player guide finds the button by this key.
	std::string guideKey = "";
	// A tab of a feature (EMFunction) that is still locked tells the player what unlocks it.
	int em_function = 0;
	Dot dot = nullptr;
	ClickSound sound = ClickSound::Tab;
};

// The tabs of a screen, of which one is selected.
//
//	tabs.init(*this, {{.button = "T_BtnUpgrade", .panel = "Panel_Upgrade", .dot = dots::equipUpgrade},
//	                  {.button = "T_BtnInlay", .show = [this] { showGems(); }, .dot = dots::equipInlay}});
class Tabs {
public:
	// Tabs count from 1.
	void init(engine::Node& screen, std::vector<Tab> tabs, int first = 1);
	void select(int number);
	int selected() const { return current; }

private:
	void tap(int number);
	engine::Widget& buttonOf(const Tab& tab) const;

	engine::Node* screen = nullptr;
	std::vector<Tab> tabs;
	int current = 0;
};
