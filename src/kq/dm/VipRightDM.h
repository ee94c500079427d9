#pragma once

#include "engine/Text.h"
#include "kq/dm/VipRightColumns.h"

// The rights that a VIP level brings.
class VipRightDM : public VipRightColumns {
public:
	using VipRightColumns::VipRightColumns;

	// One entry for each chest of the siege map; "1" means double rewards.
	std::vector<std::string> getSiegeTreasuredouble() const { return engine::split(SiegeTreasuredoubleStr, ','); }

	// How often a day players of this level may use a right (EmVipRight). For rights without a number, 1 if they have
	// it and 0 if not.
	double times(int em_vipRight) const;
};
