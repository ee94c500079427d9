/*
 * Turns the packed lists of gifts and purchases in the record into vectors, maps and sets. The
 * gifts for being online need no such list: one counter of seconds, onlineTime_reward, tells the
 * state of each. countOnlineTime moves it on and halts at a gift, and passOnlinePack moves it
 * past.
 */
#include "kq/interact/player/PlayerClaims.h"

#include "kq/dm/RewardPacksDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/TimeManager.h"
#include "kq/util/Time.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/FundDay.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/LevelPack.h"
#include "vtk/packed/State.h"

#include "engine/NearestInt.h"

#include <algorithm>
#include <cstdint>

namespace {

constexpr int mostGifts = 100;

} // namespace

std::vector<packed::Entry<packed::LevelPack>> PlayerClaims::getLevelrewardsInfos() const
{
	return unpack<packed::LevelPack>(record().levelPacks_reward, mostGifts);
}

std::vector<packed::Entry<packed::State>> PlayerClaims::getSevenDaysrewardsInfos() const
{
	return unpack<packed::State>(record().sevenDayPacks_reward, mostGifts);
}

int PlayerClaims::getOnlinePackState(int minutes) const
{
	constexpr std::int64_t minute = 60;
	// For 5 minutes, 299 seconds give NOT_DUE, 300 give WAITING, and 301 give TAKEN. Only the
	// exact second is WAITING, so the counter has to move in steps of one.
	const std::int64_t left = minutes * minute - record().onlineTime_reward;
	return left > 0 ? NOT_DUE : left == 0 ? WAITING : TAKEN;
}

bool PlayerClaims::isOnlinePackDue() const
{
	return std::ranges::any_of(PubModel::getInstance().getAllOnlinePacks(),
	                           [this](const auto& pack) { return getOnlinePackState(pack->minutes) == WAITING; });
}

void PlayerClaims::countOnlineTime()
{
	if (!isOnlinePackDue()) {
		passOnlinePack();
	}
}

void PlayerClaims::passOnlinePack()
{
	if (user) {
		// The extra second turns the gift from WAITING to TAKEN, which lets countOnlineTime go on.
		engine::increase(user->onlineTime_reward, 1);
	}
}

// The server signs the player in when he logs in and at the beginning of each game day, and then tells its time.
int PlayerClaims::getSignedDays() const
{
	// If the clock has passed into another month since the server last told its time, the count in
	// the record still belongs to the old month.
	const bool isOfOldMonth =
	    Utils::monthAt(TimeManager::getInstance().timeServer) != Utils::monthAt(Utils::getServerTime());
	return isOfOldMonth ? 0 : record().signs;
}

std::vector<packed::Entry<packed::State>> PlayerClaims::getSevenFoundrewardsInfos() const
{
	std::vector<packed::Entry<packed::State>> days;
	for (const auto& day : unpack<packed::FundDay>(record().sevenFoundRecords)) {
		// A day that is not reached is NOT_DUE whatever taken says, because reached is tested
		// first.
		const int state = day.reached == 0 ? NOT_DUE : day.taken == 0 ? WAITING : TAKEN;
		days.push_back({{state}, day.number});
	}
	return days;
}

std::map<int, bool> PlayerClaims::getVipGiftBoughts() const
{
	std::map<int, bool> bought;
	for (const auto& gift : unpack<packed::State>(record().vipBuyGiftDatas)) {
		// Entries are numbered from 1 but VIP levels from 0, so entry 1 is the gift of level 0.
		bought[gift.number - 1] = gift.state == 1;
	}
	return bought;
}

std::set<int> PlayerClaims::getGrandTotalChargeRecords() const
{
	return unpackIds<packed::Id>(record().drawGrandTotalRecord);
}

std::set<int> PlayerClaims::getBlessHeroRecords() const
{
	return unpackIds<packed::HeroId>(record().drawBlessHeroRecord);
}

std::map<int, packed::Charge> PlayerClaims::getChargeItemRecordDMs() const
{
	std::map<int, packed::Charge> charges;
	for (const auto& charge : unpack<packed::Charge>(record().userChargeRecords)) {
		// If two records share a sequence, the later one stays.
		charges[charge.sequence] = charge;
	}
	return charges;
}
