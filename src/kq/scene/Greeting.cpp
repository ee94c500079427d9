#include "kq/scene/Greeting.h"

#include "kq/component/dialog/TipsMerchant.h"
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/city/BeforeFight.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/hub/Offers.h"
#include "kq/model/hub/SharedValues.h"

#include <utility>

void greetPlayer()
{
	if (GuideHandler::getInstance().start()) {
		// The page of the daily sign-in must not cover the guide.
		InteractUser::getInstance().isSign = false;
		return;
	}
	SharedValues& shared = SharedValues::getInstance();
	showMerchant();
	if (Offers::getInstance().enterMainScene()) {
		return;
	}
	if (std::exchange(shared.showFightAdvance, false)) {
		openWindow("AdvanceRecommandLayer");
	} else {
		autoOpenBeforeFightView();
	}
}
