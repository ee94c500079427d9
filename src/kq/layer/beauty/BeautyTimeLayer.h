#pragma once

#include "kq/dm/LevelBeautySlimDM.h"
#include "kq/layer/PopUp.h"

#include <functional>
#include <vector>

// Asks how long the chosen beauties stay in a room and what they earn there.
class BeautyTimeLayer : public PopUp {
public:
	// `start` gets the hours and the product (EMProperties). `closed` is called when the dialog starts to close.
	struct Answers {
		std::function<void(int hours, int em_properties)> start;
		std::function<void()> closed;
	};
	BeautyTimeLayer(const LevelBeautySlimDM& room, const std::vector<BeautyPtr>& beauties, int em_properties,
	                Answers answers);

private:
	void refresh();
	void commit();

	const LevelBeautySlimDM room;
	const std::vector<BeautyPtr> beauties;
	const Answers answers;
	int em_properties;
	int timeIndex = 1;
};
