#pragma once

#include "engine/Text.h"
#include "kq/dm/VipRightColumns.h"

// What a VIP level allows.
class VipRightDM : public VipRightColumns {
public:
	using VipRightColumns::VipRightColumns;

	// "1" for each chest of the siege map that gives double rewards.
	std::vector<std::string> getSiegeTreasuredouble() const
	{
		return engine::split(SiegeTreasuredoubleStr.text(), ',');
	}
};
