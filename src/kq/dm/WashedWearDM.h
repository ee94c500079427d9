#pragma once

#include "kq/dm/WearDM.h"

// An accessory that the player owns, with the extra properties that it got by washing.
class WashedWearDM : public WearDM {
public:
	static constexpr int QUALITY_POWER = 100100;
	static constexpr int REQUIRELEVEL_POWER = 100;

	WashedWearDM(std::shared_ptr<WearDM> wearDM, int packIndex, const Rows<PropertiesDM>& extra);

	const std::shared_ptr<WearDM>& getWearDM() const { return wearDM; }
	int getPackIndex() const { return packIndex; }
	void setPackIndex(int to) { packIndex = to; }

	std::shared_ptr<WearDM> wearDM;
	int packIndex; // The position in the bag or among the worn accessories, from 1.
	double power;  // For sorting by quality, then by required level.
};
