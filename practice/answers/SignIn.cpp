#include "practice/answers/SignIn.h"

#include "kq/dm/MonthSignDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/SignIn.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMReward.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/packed/FundDay.h"

#include "engine/Clock.h"

#include <algorithm>

namespace practice {

namespace {

struct SignIns {
	// Of the last day on which the player has signed in.
	int year = 0;
	int month = 0;
	int day = 0;
	// The client has not heard of it yet.
	bool isNew = false;
};

// On some days of the month, players from a VIP level on get twice as much.
Goods rewardFor(const Player& player, int month, int day)
{
	const auto row = player.design().getAllMonthSigns()[month];
	const auto reward = row ? row->rewards[day] : nullptr;
	if (!reward) {
		return {};
	}
	const auto vip = Utils::vipDoublingSignIn(day, player.design());
	return {itemOf(*reward, vip && player.vip >= *vip ? 2 : 1)};
}

// The packs of the first seven days, and the days of their fund, become due one after the other.
void openNextPacks(Player& player)
{
	const auto pack = std::ranges::find(player.sevenDayPacks_reward, 0, &packed::State::state);
	if (pack != player.sevenDayPacks_reward.end()) {
		pack->state = 1;
	}
	const auto fundDay = std::ranges::find(player.sevenFoundRecords, 0, &packed::FundDay::reached);
	if (fundDay != player.sevenFoundRecords.end()) {
		fundDay->reached = 1;
	}
}

} // namespace

void signIn(Player& player)
{
	const engine::Calendar today = engine::deviceClock().calendar(player.server.now());
	SignIns& last = player.of<SignIns>();
	const bool isSameMonth = last.year == today.year && last.month == today.month;
	if (isSameMonth && last.day == today.day) {
		return;
	}
	// Sample players begin in the middle of a day and of a month.
	const bool isFirst = last.year == 0;
	player.signs = (isSameMonth || isFirst ? player.signs : 0) + 1;
	player.onlineTime_reward = isFirst ? player.onlineTime_reward : 0;
	last = {today.year, today.month, today.day, true};
	openNextPacks(player);
	if (Goods goods = rewardFor(player, today.month, player.signs); !goods.empty()) {
		sendReward(player, EMReward::SIGN, std::move(goods));
	}
	if (const int tickets = static_cast<int>(player.timesAllowed(EmVipRight::receive_tickets_num)); tickets > 0) {
		sendReward(player, EMReward::VIP_DAILY_REWARD, {prop(EMProp::SAO_DANG_QUAN, tickets)});
	}
}

void announceSignIn(Player& player)
{
	if (std::exchange(player.of<SignIns>().isNew, false)) {
		player.push("pushUpdateSigns", {player.server.now(), player.signs});
		player.push("pushUpdateOnlineTime_reward", {player.onlineTime_reward});
	}
}

} // namespace practice
