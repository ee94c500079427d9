#pragma once

#include "kq/dm/WearDM.h"

// An accessory that a player owns, with what washing has given it.
class WashedWearDM : public WearDM {
public:
	static constexpr int QUALITY_POWER = 100100;
	static constexpr int REQUIRELEVEL_POWER = 100;

	WashedWearDM(std::shared_ptr<WearDM> wearDM, int packIndex, const Rows<PropertiesDM>& extra);

	const std::shared_ptr<WearDM>& getWearDM() const { return wearDM; }
	int getPackIndex() const { return packIndex; }
	void setPackIndex(int to) { packIndex = to; }

	std::shared_ptr<WearDM> wearDM;
	int packIndex; // its record in the bag or on the role, from 1
	double power;  // the best accessories come first: by quality, then by the level that they ask for
};
