/*
 * Applies to a player's record what happens to him: coming and going, payments and rewards, daily
 * tasks and the passing of time. Goods change hands in trade(), on which give(), claim(), buy()
 * and deliver() build. Two copies of the record, one for the client and one for the storage, are
 * compared with the current one, so that pushChanges() and store() pass on only differences.
 */
#include "practice/Player.h"

#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/dm/VipDM.h"
#include "kq/dm/VipRightDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Guilds.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "practice/Snapshot.h"
#include "practice/Trade.h"
#include "practice/answers/Contests.h"
#include "practice/answers/Trials.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"
#include "vtk/packed/DailyMission.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/LevelPack.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <utility>

namespace practice {

namespace {

// The packs for levels that the player has reached can be taken.
void openLevelPacks(PlayerRecord& player)
{
	for (packed::LevelPack& pack : player.levelPacks_reward) {
		// Packs in other states stay as they are, so this can run again and again.
		if (pack.state == 0 && player.level >= pack.level) {
			pack.state = 1;
		}
	}
}

// After the clock was wrong, nobody waits longer than usual.
void limitWaits(Player& player)
{
	const auto limit = [now = player.server.now()](std::int64_t& due, int longest) {
		// If the longest wait is 3600 seconds, a time 90000 seconds ahead moves to 3600 ahead.
		// Times that are nearer or already past don't change.
		due = std::min(due, now + longest);
	};
	limit(player.heroGet1Time, PubDesignGlobal::COIN_RAFFLE_APART_TIME);
	limit(player.heroGet2Time, PubDesignGlobal::MONEY_RAFFLE_APART_TIME);
	limit(player.pvpNextTime, PubDesignGlobal::PVP_NEXT_TIME);
	limit(player.shopRefreshTime, PubDesignGlobal::TIME_REFRESH_MYSTERY_SHOP);
	for (packed::SlimRoom& room : player.beauty_slimHouse) {
		constexpr int hour = 60 * 60;
		limit(room.end, room.em_beautySlimTime * hour);
	}
	for (auto& [activityId, trial] : player.of<TrialRecord>().days) {
		limit(trial.readyAt, PubDesignGlobal::ACTIVITY_COPY_FIGHT_COOLING_TIME);
	}
}

} // namespace

const PubModel& Player::design() const
{
	return server.design();
}

void Player::enter(Session& by)
{
	if (session && session != &by) {
		session->close();
	}
	// If the session already belongs to this player, leave() clears his session, so it must be set
	// after this and not before.
	if (by.player) {
		by.player->leave();
	}
	session = &by;
	by.player = this;
	by.hasJustEntered = true;
	lastOnline = server.now();
	limitWaits(*this);
	updateRefills();
	updateMission();
	// Copied after the updates above, so that pushChanges() reports only what changes from here
	// on.
	sent = *this;
}

void Player::leave()
{
	session = nullptr;
	lastOnline = server.now();
}

double Player::timesAllowed(int em_vipRight) const
{
	return design().getVip(vip)->vip_right->times(em_vipRight);
}

int Player::trade(const Goods& costs, const Goods& gains)
{
	touch();
	// The costs and gains work directly on the record. This copy undoes them all if one is
	// refused, so a gain without room also returns what was paid.
	const PlayerRecord before = *this;
	Trade trade(*this, design(), server.dice);
	int refusal = EMError::SUCCESS;
	for (auto cost = costs.begin(); cost != costs.end() && !refusal; ++cost) {
		refusal = trade.pay(*cost);
	}
	for (auto gain = gains.begin(); gain != gains.end() && !refusal; ++gain) {
		refusal = trade.get(*gain);
	}
	if (refusal) {
		// Only the record is put back. The session and the copies for client and storage aren't
		// part of it.
		static_cast<PlayerRecord&>(*this) = before;
		return refusal;
	}
	// Spending counts only once the whole trade has succeeded.
	for (const packed::Item& cost : costs) {
		if (cost.em_properties == EMProperties::MONEY && cost.count > 0) {
			countSpending(*this, cost.count);
		}
	}
	return EMError::SUCCESS;
}

Reply Player::give(const Goods& goods, const Goods& costs)
{
	const int refusal = trade(costs, goods);
	return refusal ? Reply(refusal) : Reply{{"rewards", pack(goods)}};
}

Reply Player::claim(bool& isTaken, bool isReached, const Goods& goods)
{
	if (isTaken) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	if (!isReached) {
		return EMError::PARAM_ERROR;
	}
	Reply reply = give(goods);
	// A refused reward, for example for lack of room, stays open and can be claimed again.
	isTaken = !reply.code;
	return reply;
}

Reply Player::claim(int& state, bool isReached, const Goods& goods, int taken)
{
	bool isTaken = state == taken;
	Reply reply = claim(isTaken, isReached, goods);
	// A refusal keeps the old state, whatever its number is.
	state = isTaken ? taken : state;
	return reply;
}

Reply Player::claim(Numbered<packed::Id>& taken, int id, bool isReached, const Goods& goods)
{
	bool isTaken = std::ranges::count(taken, id, &packed::Id::id) > 0;
	Reply reply = claim(isTaken, isReached, goods);
	if (!reply.code) {
		taken.add({id});
	}
	return reply;
}

int Player::buy(const Purchase& purchase, const Goods& gains)
{
	// With most at 3, purchases pass at counts 0, 1 and 2, and the fourth is refused before
	// anything is paid.
	if (purchase.count >= purchase.most) {
		return purchase.refusal;
	}
	const int price = static_cast<int>(purchase.price);
	const int refusal = trade({{.em_properties = EMProperties::MONEY, .count = price}}, gains);
	// Counted after the trade, because a refused one resets the record, and so that only
	// successful purchases raise the next price.
	purchase.count += refusal ? 0 : 1;
	return refusal;
}

void Player::deliver(const Goods& goods)
{
	Goods rest;
	for (const packed::Item& item : goods) {
		// Each item is traded on its own, so one that is refused doesn't hold back the others. The
		// refused ones share a single mail.
		if (trade({}, {item})) {
			rest.push_back(item);
		}
	}
	if (!rest.empty()) {
		sendReward(*this, EMReward::PACKAGE_FULL, std::move(rest));
	}
}

void Player::count(int em_dailyMission, int times)
{
	touch();
	const auto& tasks = design().getAllDailyMissions();
	const auto row =
	    std::ranges::find_if(tasks, [=](const auto& task) { return task->emDailyMission == em_dailyMission; });
	const auto task = std::ranges::find(dailyMission, em_dailyMission, &packed::DailyMission::em_dailyMission);
	// A task counts only if it is both in the design table and in the player's own list.
	if (row != tasks.end() && task != dailyMission.end()) {
		// With a maximum of 5, a task at 4 that is done 3 more times ends at 5.
		task->times = std::min(task->times + times, (*row)->maxCount);
	}
}

int Player::fightValue() const
{
	const PlayerRecord& record = *this;
	// Comparing the whole record means that no change has to announce itself here, at the cost of
	// keeping another copy.
	if (!rated || rated->first != record) {
		rated = {record, fightValueOf(record)};
	}
	return rated->second;
}

void Player::store(Storage& storage)
{
	// While the player is online, the mark isn't cleared, so a touch from that time still leads to
	// a store after he has left.
	if (!online() && !std::exchange(isTouched, false)) {
		return;
	}
	const PlayerRecord& record = *this;
	if (!stored) {
		storage.set({"player", id}, "account", account);
	}
	if (stored != record) {
		// Without a stored copy there is nothing to compare with, so a new player passes nullptr.
		record.store(storage, stored ? &*stored : nullptr);
		stored = record;
	}
	States::store(storage, {"player", id});
}

void Player::restore(Storage::Values values)
{
	// The record that the player was constructed with counts as stored, so the next store() writes
	// only what differs from it.
	stored = *this;
	States::restore(std::move(values));
}

void Player::push(std::string_view name, std::vector<engine::Value> values)
{
	if (session) {
		session->push(name, std::move(values));
	}
}

void Player::pushChanges()
{
	// Brought up to date first, so that refills and mission progress that are due go out with the
	// other changes.
	updateRefills();
	updateMission();
	const PlayerRecord& record = *this;
	if (record == sent) {
		return;
	}
	// Both comparisons need the old copy, which the exchange below overwrites.
	const bool isOtherMember = guild_id != sent.guild_id || membership != sent.membership;
	const bool hasOtherPost = guild_id != sent.guild_id || membership.guildJob != sent.membership.guildJob;
	for (auto& [name, values] : record.changesSince(std::exchange(sent, record), server.now())) {
		push(name, std::move(values));
	}
	if (isOtherMember) {
		push("pushUpdateUserGuild", {membershipRecord(*this)});
	}
	if (hasOtherPost) {
		push("pushUpdateAdminApplyCount", {applicationsFor(*this)});
	}
}

void Player::updateRefills()
{
	const std::int64_t now = server.now();
	life.update(now, PubDesign::USER_MAX_LIFE, PubDesign::USER_LIFE_UPDATE_INTERVAL);
	energy.update(now, PubDesign::USER_MAX_ENERGY, PubDesign::USER_ENERGY_UPDATE_INTERVAL);
	styleTicket.update(now, PubDesign::USER_MAX_STYLE_TICKET, PubDesign::USER_STYLE_TICKET_UPDATE_INTERVAL);
}

void Player::updateMission()
{
	// Comes before the early return, so that packs still open when the mission has no row in the
	// design table.
	openLevelPacks(*this);
	const auto row = design().getMission(mission.id);
	int& state = mission.em_missionStatus;
	if (!row) {
		return;
	}
	if (state == EMMissionStatus::LEVEL_NOT_ENOUGH && level >= row->level) {
		state = EMMissionStatus::ACCEPTABLE;
	}
	// A mission that has just become acceptable isn't accepted here. Only one that was accepted
	// before can be finished, by having its stage among the player's victories.
	if (state == EMMissionStatus::ACCEPTED_UNFINISH &&
	    std::ranges::count(pves, row->level_id, &packed::Stage::id) > 0) {
		state = EMMissionStatus::FINISHED_UNREWARD;
	}
}

} // namespace practice
