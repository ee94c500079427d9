#pragma once

#include "kq/layer/ClickSound.h"
#include "kq/layer/city/ButtonGroup.h"

#include <functional>
#include <set>
#include <string_view>
#include <vector>

// The buttons in the city that lead to the features of the game (EMFunction). Each one appears with its feature.
class FeatureButtons {
public:
	explicit FeatureButtons(engine::Node& city);

	// Null if the feature has no button.
	engine::Widget* find(int em_function) const;
	void onTap(int em_function, std::function<void()> action, ClickSound sound = ClickSound::Button);
	// Never shows this button, whether the player has its feature or not.
	void leaveOut(std::string_view button) { leftOut.insert(button); }

	// Shows the features that the player has. New ones that are worth an announcement are only returned.
	std::vector<int> refresh();
	// Makes room for the buttons of new features, and returns them. They stay invisible until `reveal`.
	std::vector<engine::Widget*> add(const std::vector<int>& em_functions);
	void reveal();

private:
	ButtonGroup& groupOf(const engine::Widget& button);
	void arrange();
	void showNext();

	void toggle();
	void toggleSociety();
	// Slides the groups that belong to a control into it or out again. It can't be tapped until they have arrived.
	void slide(std::string_view handle, double delay = 0);

	engine::Node& city;
	std::vector<ButtonGroup> groups;
	// The features whose buttons have a place.
	std::set<int> features;
	std::set<std::string_view> leftOut;
	int next = 0;
};
