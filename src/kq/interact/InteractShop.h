#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractShop.h"

class InteractShop : public AbsInteractShop {
public:
	static InteractShop& getInstance() { return engine::single<InteractShop>(); }

	// The player's record holds the new goods before anybody hears of them.
	void refreshMysteryShopResponse(const engine::Value& em_error, const engine::Value& mysteryShop,
	                                const engine::Value& shopRefreshTime) override;
};
