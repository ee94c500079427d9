#pragma once

#include "vtk/em/EMBuyCopyCostMoney.h"

struct PubCopyVIPBuyNum {
	// The price in gold for more attempts at a daily trial after `bought` purchases today.
	static double cost_money(int trial, double bought)
	{
		return EMBuyCopyCostMoney::constains(trial) ? 60 * (bought + 1) : 0;
	}
};
