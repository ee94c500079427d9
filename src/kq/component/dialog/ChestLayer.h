#pragma once

#include "kq/layer/ClickSound.h"
#include "kq/vo/ItemVO.h"
#include "vtk/interact/Request.h"

#include <functional>
#include <string>
#include <vector>

class User;

namespace engine {
class Widget;
}

// A chest that the player earns, for example with the stars of a chapter.
struct Chest {
	int em_pveRewardStatus;
	std::vector<ItemVO> items;
	// Takes the content; its reply brings the rewards.
	Request take;
	// The field of the player's record that tells which chests have been taken.
	engine::Value User::*taken;
	std::string guideKey = "";
	ClickSound closeSound = ClickSound::Close;
};

// Shows what the chest holds. Once it is earned, the player can take that. `onTaken` is called after he has.
void openChest(const Chest& chest, std::function<void()> onTaken = nullptr);

// Shows the state of a chest (EMPveRewardStatus) on its screen. An earned one glows. The three controls stand in the
// same place, see the styles "chestButton", "chestOpened" and "chestGlow".
void showChest(int em_pveRewardStatus, engine::Widget& closed, engine::Widget& opened, engine::Widget& glow);
