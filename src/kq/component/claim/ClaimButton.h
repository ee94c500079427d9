#pragma once

#include <string>

namespace engine {
class Node;
}

// The button of a reward that players take once, with one label for before and one for after.
struct ClaimButton {
	std::string button = "T_Btn_Reward";
	std::string reward = "T_Text_Reward";
	std::string taken = "T_Text_Rewarded";

	// Shows a state of PlayerClaims: the button is grey until the reward can be taken, and then has a red dot.
	void show(engine::Node& cell, int state) const;
};
