/*
 * Puts refreshed goods into the player's record. A failed reply, or one before the record exists,
 * changes nothing there but still reaches the base class.
 */
#include "kq/interact/InteractShop.h"

#include "kq/interact/InteractUser.h"
#include "vtk/em/EMError.h"

using engine::Value;

void InteractShop::refreshMysteryShopResponse(const Value& em_error, const Value& mysteryShop,
                                              const Value& shopRefreshTime)
{
	const auto user = InteractUser::getInstance().user;
	if (user && em_error == EMError::SUCCESS) {
		user->mysteryShop = mysteryShop;
		user->shopRefreshTime = shopRefreshTime.integer();
	}
	AbsInteractShop::refreshMysteryShopResponse(em_error, mysteryShop, shopRefreshTime);
}
