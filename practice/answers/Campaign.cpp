#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMPveRewardStatus.h"

namespace practice {

namespace {

Reply openChest(Player& player, int copyId, int chest)
{
	const auto chapter = player.design().getCopy(copyId);
	packed::Chapter* const won = player.pveRewards[copyId];
	if (!chapter || !won || chest < 1 || chest > 3) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	int& state = won->em_pveRewardStatus[chest - 1];
	if (state != EMPveRewardStatus::FINISHED_UNACCEPTED) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	Reply reply = player.give(goodsOf(chest == 1   ? chapter->stardrops1
	                                  : chest == 2 ? chapter->stardrops2
	                                               : chapter->stardrops3));
	state = reply.code ? state : EMPveRewardStatus::FINISHED_ACCEPTED;
	return reply;
}

const Feature campaign([](Answers& answer) { answer("openCopyBox", openChest); });

} // namespace

} // namespace practice
