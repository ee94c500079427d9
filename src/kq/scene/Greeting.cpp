/*
 * Picks what opens on arrival in the city, at most one of offers, advice and the screen before a
 * fight, then shows the merchant.
 */
#include "kq/scene/Greeting.h"

#include "kq/component/dialog/TipsMerchant.h"
#include "kq/component/frame/Windows.h"
#include "kq/layer/city/BeforeFight.h"
#include "kq/model/hub/Offers.h"
#include "kq/model/hub/SharedValues.h"

#include <utility>

void greetPlayer()
{
	SharedValues& shared = SharedValues::getInstance();
	if (!Offers::getInstance().enterMainScene()) {
		// Reading the flag clears it. When offers come first, it stays set for the next visit.
		if (std::exchange(shared.showFightAdvance, false)) {
			openWindow("AdvanceRecommandLayer");
		} else {
			autoOpenBeforeFightView();
		}
	}
	// The merchant stands in front of everything else.
	showMerchant();
}
