/*
 * Decides which offers to open, both on entering the city and when the player wants to recharge.
 * The two paths share the set of shown layers, so an offer opened by one isn't repeated by
 * takeDue().
 */
#include "kq/model/hub/Offers.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractUser.h"

namespace {

bool hasPaid()
{
	return InteractUser::getInstance().record().moneyBought > 0;
}

constexpr std::string_view firstCharge = "FirstChargeTipsLayer";

struct Offer {
	std::string_view layer;
	bool (*isDue)();
};

// The order here is the stacking order: the first due entry is opened first and lies lowest.
constexpr Offer offers[] = {{"SevenDaysTipsLayer", Utils::hasPanelGiving}, {firstCharge, [] { return !hasPaid(); }}};

} // namespace

bool Offers::enterMainScene()
{
	bool hasOpened = false;
	for (const std::string_view layer : takeDue()) {
		// The lowest one darkens the city.
		openWindow(layer, !hasOpened);
		hasOpened = true;
	}
	return hasOpened;
}

std::vector<std::string_view> Offers::takeDue()
{
	std::vector<std::string_view> due;
	for (const auto& [layer, isDue] : offers) {
		// The condition is tested before the insertion, so an offer that isn't due yet stays
		// unmarked and can still come later in the run.
		if (isDue() && shown.insert(layer).second) {
			due.push_back(layer);
		}
	}
	return due;
}

void Offers::offerRecharge(int vip)
{
	if (!hasPaid()) {
		shown.insert(firstCharge);
		openWindow(firstCharge, true);
	} else if (vip > 0) {
		openWindow("RechargeLayer", "EM_VIEW_VIP", vip);
	} else {
		openWindow("RechargeLayer");
	}
}
