/*
 * Decides whether recruiting shows a red dot. Nothing counts while the shop is closed. Otherwise
 * one of three reasons is enough: a blessing hero that is paid for but not taken yet, a free coin
 * draw, or the free draw behind the second timer.
 */
#include "kq/rules/Recruiting.h"

#include "kq/dm/SlotsBlessDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Rules.h"
#include "kq/util/Time.h"
#include "vtk/em/EMRecruit.h"

#include <algorithm>

namespace {

// Heroes that the player gets for the money spent on recruiting.
bool hasBlessing()
{
	const auto taken = dots::player().getBlessHeroRecords();
	return std::ranges::any_of(PubModel::getInstance().getSlotsBless(), [&taken](const auto& blessing) {
		// Reaching the threshold exactly is enough: 500 spent earns a blessing at 500. Heroes
		// already taken are skipped, so the dot goes out once the last earned one is claimed.
		return blessing->slots_money <= dots::record().recruitTotalMoney && !taken.contains(blessing->creature_id);
	});
}

bool isFree(int em_function, std::int64_t nextTime)
{
	return dots::isOpen(em_function) && Utils::getLeftTime(nextTime) == 0;
}

} // namespace

bool dots::recruiting()
{
	const User& user = record();
	const bool hasCoinDraws = Recruiting::of(EMRecruit::COIN_ONE).freeDrawsLeft(user.coinRaffleTodayTimes) > 0;
	// The daily number of free draws limits only the coin draw, which must also have waited out
	// its timer. The other draw depends on its timer alone.
	return isOpen(EMFunction::shop) &&
	       (hasBlessing() || (hasCoinDraws && isFree(EMFunction::bar_eMRecruit2, user.heroGet1Time)) ||
	        isFree(EMFunction::bar_eMRecruit3, user.heroGet2Time));
}
