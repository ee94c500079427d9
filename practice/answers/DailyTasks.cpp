#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DailyValueRewardDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"

#include <algorithm>

namespace practice {

namespace {

int timesDone(const Player& player, int em_dailyMission)
{
	const auto found = std::ranges::find(player.dailyMission, em_dailyMission, &packed::DailyMission::em_dailyMission);
	return found == player.dailyMission.end() ? 0 : found->times;
}

Reply acceptTask(Player& player, int em_dailyMission)
{
	const auto& tasks = player.design().getAllDailyMissions();
	const auto task =
	    std::ranges::find_if(tasks, [=](const auto& row) { return row->emDailyMission == em_dailyMission; });
	if (task == tasks.end() || timesDone(player, em_dailyMission) < number((*task)->maxCount)) {
		return EMError::PARAM_ERROR;
	}
	if (std::ranges::count(player.everyDayTaskGetReward, em_dailyMission, &packed::Id::id) > 0) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	Reply reply = player.give(goodsOf((*task)->rewards));
	if (!reply.code) {
		player.everyDayTaskGetReward.add({em_dailyMission});
	}
	return reply;
}

Reply openChest(Player& player, int number)
{
	const auto row = player.design().getDailyMissionReward(number);
	packed::State* const chest = player.dailyMissionReward[number];
	int points = 0;
	for (const auto& task : player.design().getAllDailyMissions()) {
		points += timesDone(player, practice::number(task->emDailyMission)) * practice::number(task->countValue);
	}
	if (!row || !chest || points < practice::number(row->value)) {
		return EMError::PARAM_ERROR;
	}
	if (chest->state == 1) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	Reply reply = player.give(goodsOf(row->rewards));
	chest->state = reply.code ? 0 : 1;
	return reply;
}

const Feature dailyTasks([](Answers& answer) {
	answer("receiveEveryDayTaskReward", acceptTask);
	answer("openDailyMissionReward", openChest);
});

} // namespace

} // namespace practice
