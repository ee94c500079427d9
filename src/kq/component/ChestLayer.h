#pragma once

#include "kq/vo/ItemVO.h"
#include "vtk/interact/Request.h"

#include <functional>
#include <vector>

// A chest that the player earns, for example with the stars of a chapter.
struct Chest {
	int em_pveRewardStatus;
	std::vector<ItemVO> items;
	// Takes the content; its reply brings the rewards.
	Request take;
	std::string guideKey = "";
};

// Shows what the chest holds. Once it is earned, the player can take that. `onTaken` is called after he has.
void openChest(const Chest& chest, std::function<void()> onTaken);
