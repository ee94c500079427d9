/*
 * Searches the player's seven-day gift records for one that is still open.
 */
#include "kq/util/Activities.h"

#include "kq/dm/ForeNoticeDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"

#include "engine/Bytes.h"

bool Utils::hasPanelGiving()
{
	constexpr int taken = 2;
	const auto& user = InteractUser::getInstance().user;
	const auto& notices = PubModel::getInstance().getAllForeNotices();
	for (const engine::PackedRecord& day :
	     engine::PackedRecords(user ? user->sevenDayPacks_reward : engine::Value(), 1, 100)) {
		// The state byte must be below 2 and a notice must exist under the day's number.
		if (day.byte(0) < taken && notices[day.number()]) {
			return true;
		}
	}
	return false;
}
