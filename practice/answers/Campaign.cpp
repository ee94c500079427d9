/*
 * Answers the campaign's requests for chapter chests, for sweeping stages that are already won,
 * and for more elite attempts. Both kinds of raid share sweep, which rolls the loot and exchanges
 * it for life in one trade. The callers check what is special to them beforehand and count
 * missions and attempts only if sweep's reply carries no error code. Elite attempts are kept for
 * each chapter and start afresh each day.
 */
#include "kq/rules/Campaign.h"

#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Attempts.h"
#include "practice/Judge.h"
#include "practice/Server.h"
#include "practice/answers/Merchants.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

Reply openChest(Player& player, int copyId, int chest)
{
	const auto chapter = player.design().getCopy(copyId);
	packed::Chapter* const won = player.pveRewards[copyId];
	// Chests are numbered from 1 to 3, while their states lie at 0 to 2.
	if (!chapter || !won || chest < 1 || chest > 3) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	int& state = won->em_pveRewardStatus[chest - 1];
	// This also refuses chests that haven't been earned yet, with the same error as for those
	// already taken.
	if (state != EMPveRewardStatus::FINISHED_UNACCEPTED) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	Reply reply = player.give(goodsOf(chapterChest(*chapter, chest)));
	// If the goods can't be given, the state stays as it was, and the chest can be opened later.
	state = reply.code ? state : EMPveRewardStatus::FINISHED_ACCEPTED;
	return reply;
}

// Gives the player the drops of so many fights, if he has won the stage with all stars and has the life for them.
Reply sweep(Player& player, const LevelDM& stage, int stars, int requiredLevel, int times)
{
	if (stars < 3) {
		return EMError::PVE_LEVEL_DATA_DONT_MATCH;
	}
	if (player.level < requiredLevel) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	// The same drops are collected twice: in one heap for the trade, and fight by fight for the
	// client to show.
	Goods all;
	Value rewardsList = Value::list();
	for (int fight = 0; fight < times; ++fight) {
		// Rolled anew for each fight, so ten fights differ from one fight times ten.
		const Goods drops = lootOf(player, stage.drops);
		all.insert(all.end(), drops.begin(), drops.end());
		rewardsList.append(pack(drops));
	}
	// Life and loot change hands together. Ten fights on a stage that costs 6 life need 60 at
	// once; with less, none of them takes place and the rolled drops are discarded.
	const int refusal = player.trade({{.em_properties = EMProperties::LIFE, .count = times * stage.life}}, all);
	// The merchant is only asked after a successful trade, and he hears how many fights there
	// were.
	return refusal ? Reply(refusal)
	               : Reply{{"rewardsList", rewardsList}, {"is_hit_superMysteryShop", meetsMerchant(player, times)}};
}

Reply raidPve(Player& player, int stageId, int times)
{
	const auto stage = player.design().getLevel(stageId);
	const auto won = std::ranges::find(player.pves, stageId, &packed::Stage::id);
	// A stage that is missing from the player's won ones is refused like an unknown one, and so is
	// any number of fights besides 1 and 10.
	if (!stage || won == player.pves.end() || (times != 1 && times != 10)) {
		return EMError::PVE_LEVEL_DATA_DONT_MATCH;
	}
	if (times == 10 && player.timesAllowed(EmVipRight::raids_level_10times) == 0) {
		return EMError::NOT_ENOUGH_VIP;
	}
	const Reply reply = sweep(player, *stage, won->stars, sweepLevel, times);
	// The mission counts fights, not requests, so a tenfold raid moves it by ten.
	if (!reply.code) {
		player.count(EMDailyMission::PVE, times);
	}
	return reply;
}

Reply raidElitePve(Player& player, int copyId)
{
	const auto chapter = player.design().getCopy(copyId);
	const packed::Stage* const won = player.elitePves[copyId];
	packed::EliteAttempts* const today = player.elitePveTimes[copyId];
	if (!chapter || !won || !today) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	if (eliteAttemptsLeft(*today) <= 0) {
		return EMError::PVE_NOT_ENOUGH_ELITE_TIME;
	}
	const Reply reply = sweep(player, *chapter->elite_level, won->stars, eliteSweepLevel, 1);
	if (reply.code) {
		return reply;
	}
	// Only now, since a refused sweep returns above and must not cost an attempt.
	++today->used;
	player.count(EMDailyMission::ELITE_PVE);
	// One fight was asked for, so the list holds one entry. The client gets it directly, as
	// rewards, instead of in a list.
	return {{"rewards", reply.values["rewardsList"][1]},
	        {"is_hit_superMysteryShop", reply.values["is_hit_superMysteryShop"]}};
}

Reply buyElitePveTime(Player& player, int copyId)
{
	packed::EliteAttempts* const today = player.elitePveTimes[copyId];
	if (!today) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	if (today->bought >= player.timesAllowed(EmVipRight::buy_hard_copy_num)) {
		return EMError::NOT_ENOUGH_VIP;
	}
	// The price goes by how many were bought today, so it has to be read before bought is raised,
	// and it starts over with the daily reset.
	const auto price = static_cast<int>(PubDesignGlobal::money_buy_elite_pve_time(today->bought));
	const int refusal = player.trade({{.em_properties = EMProperties::MONEY, .count = price}});
	today->bought += refusal ? 0 : 1;
	// A refusal of 0 means success; any other number is passed on as the error code.
	return refusal;
}

const Feature campaign([](Answers& answer) {
	answer.eachDay([](Player& player) {
		for (packed::EliteAttempts& attempts : player.elitePveTimes) {
			// Only the id survives the change of day. Used and bought attempts return to their
			// initial values.
			attempts = {.id = attempts.id};
		}
	});
	answer("openCopyBox", openChest);
	answer("raidPve", raidPve);
	answer("raidElitePve", raidElitePve);
	answer("buyElitePveTime", buyElitePveTime);
});

} // namespace

} // namespace practice
