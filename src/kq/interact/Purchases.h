#pragma once

#include "kq/interact/Rights.h"
#include "vtk/em/EMProperties.h"

#include <string>

// Prices of things that players can do again on the same day, such as more life or another attempt at a stage.
namespace Utils {

struct Purchase {
	double price = 0;
	// What it brings: points of life or energy, otherwise attempts.
	double amount = 1;
	// Earlier purchases today.
	double bought = 0;
	int currency = EMProperties::MONEY;
};
// `kind` is the elite chapter, the activity, or the kind of recruiting (EMRecruit) for the rights that have several.
Purchase calYBandAddedTimesCount(int em_vipRight, int kind = 0);

// The lines of the dialog that offers a purchase.
struct PurchaseTexts {
	// Asks whether to buy, or says why that isn't possible.
	std::string question;
	std::string today;
	// Empty if no VIP level allows more.
	std::string nextLevel;
};
PurchaseTexts countToTimesStr(int em_vipRight, const Purchase& purchase, const DailyTimes& times, bool isPossible);

} // namespace Utils
