/*
 * Checks the player's count of congratulations before asking the server, so a player at the limit
 * gets the refusal at once and no request goes out.
 */
#include "kq/component/dialog/CongratulatingLayer.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/interact/InteractChat.h"
#include "kq/interact/InteractUser.h"
#include "kq/rules/Attempts.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/Refusal.h"

bool CongratulatingLayer::congratulate(int id)
{
	InteractUser& player = InteractUser::getInstance();
	if (!canCongratulate(player.record().congratulateNum)) {
		showCommonTip(refusalText(EMError::CONGRATULATE_HAVE_MAX_TIMES));
		return false;
	}
	const auto showRewards = [&player, id](const Event& reply) {
		// The id is noted only on success, so a failed request doesn't mark the news as
		// congratulated.
		player.congratulateId.insert(id);
		floatRewards(reply["rewards"]);
	};
	return ask(InteractChat::getInstance().congratulateNotice(id), {.onSuccess = showRewards, .showsSpinner = false});
}
