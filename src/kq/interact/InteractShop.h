#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractShop.h"

class InteractShop : public AbsInteractShop {
public:
	static InteractShop& getInstance() { return engine::single<InteractShop>(); }

	// Stores the new goods in the player's record before raising the event.
	void refreshMysteryShopResponse(const engine::Value& em_error, const engine::Value& mysteryShop,
	                                const engine::Value& shopRefreshTime) override;
};
