#pragma once

#include "kq/dm/Found.h"
#include "kq/dm/LevelBeautyDM.h"

#include <array>
#include <string>
#include <vector>

class BeautySlimDM;

// A room where up to three beauties earn coin, gold or hero soul for some hours.
struct LevelBeautySlimDM {
	Found<BeautySlimDM> beautySlimDM;
	// When the current run ends, by the server's clock.
	std::int64_t endTime;
	// The hours of the run (EMBeautySlimTime).
	int emBeautySlimTime;
	// What the run brings (EMProperties); 0 while there is none.
	int EmProperties;
	// The numbers of the beauties in the three seats; 0 for an empty seat.
	std::array<int, 3> SlimBeautyIds;
	bool isCalled;

	// What these beauties earn in an hour. Empty seats are null. The gold is random, anew with each call.
	double getOutputValue(int em_properties, const std::vector<BeautyPtr>& beauties) const;

	// What these beauties earn in some hours, as a text for the player. For gold, this is a range, which includes the
	// gold that every room brings.
	std::string outputText(int em_properties, const std::vector<BeautyPtr>& beauties, double hours) const;

	// The gold of an hour that every room brings, besides its product.
	struct Range {
		double lowest = 0;
		double highest = 0;

		// The whole gold of several hours, such as "4～10".
		std::string during(double hours) const;
	};
	static Range getOutputMoney(const std::vector<BeautyPtr>& beauties);
};
