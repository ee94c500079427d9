/*
 * Lets a lord look after his beauties each day, once that function is open. All of them are raised
 * before the rooms are filled, so one who has just been activated can already take a seat. The
 * requests change the lord's data on the server, and the references held here show the new state
 * to the next check.
 */
#include "tests/economy/Life.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Quality.h"
#include "vtk/em/EMBeautySlimTime.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <vector>

namespace {

// Each cost is checked by its kind: coins from the lord, fragments from this very beauty, and all
// else from his props.
bool canPay(Life& life, const packed::Beauty& beauty, const Rows<DropDM>& costs)
{
	const practice::Player& lord = life.lord();
	return std::ranges::all_of(practice::goodsOf(costs), [&](const packed::Item& cost) {
		const int owned = cost.em_properties == EMProperties::COIN              ? lord.coin
		                  : cost.em_properties == EMProperties::BEAUTY_FRAGMENT ? beauty.fragments
		                                                                        : life.propsOf(cost.id);
		return owned >= cost.count;
	});
}

// A beauty who hasn't been called can only be activated, and the rest has to wait for a later
// call. Indexes begin at 1.
void raise(Life& life, int index)
{
	const practice::Player& lord = life.lord();
	const packed::Beauty& beauty = *lord.beauty[index];
	const auto row = life.design().getBeauty(beauty.id);
	if (!beauty.called) {
		if (lord.level >= row->call_level && canPay(life, beauty, row->callDrops)) {
			life.does("activateBeauty", {index});
		}
		return;
	}
	const auto canLinger = [&] {
		// The needs depend on the number of the coming time: after three times, those of the
		// fourth are looked up.
		const int next = beauty.lingerTimes + 1;
		return next <= LevelBeautyDM(row, index, beauty).getAllLingerTimes() &&
		       life.propsOf(row->gift) >= PubDesignGlobal::beauty_linger_gift_need(next) &&
		       lord.coin >= PubDesignGlobal::beauty_linger_coin_need(next);
	};
	while (canLinger() && life.does("lingerBeauty", {index})) {
	}
	const int quality = beauty.em_heroQuality;
	// Without a next quality, value_or returns the present one, so nothing is tried at the top.
	if (Utils::getHeroQualityNext(quality).value_or(quality) != quality &&
	    canPay(life, beauty, row->qualities[quality]->costs)) {
		life.does("qualityBeauty", {index});
	}
}

std::vector<int> idleBeauties(const practice::Player& lord)
{
	std::vector<int> idle;
	for (int index = 1; index <= lord.beauty.size(); ++index) {
		const bool isBusy = std::ranges::any_of(lord.beauty_slimHouse, [index](const packed::SlimRoom& room) {
			return std::ranges::count(room.beauties, index) > 0;
		});
		if (lord.beauty[index]->called && !isBusy) {
			idle.push_back(index);
		}
	}
	return idle;
}

// Until the next day, the beauties earn what he lacks, coin or hero soul.
void useRoom(Life& life, int id)
{
	const practice::Player& lord = life.lord();
	const packed::SlimRoom& room = *lord.beauty_slimHouse[id];
	// Finished work is collected before the idle beauties are looked up, so that those of this
	// room can be sent again at once.
	if (room.em_properties != 0 && room.end <= lord.server.now()) {
		life.does("updateSlimTime", {id});
	}
	std::vector<int> seats = idleBeauties(lord);
	if (room.opened && room.em_properties == 0 && !seats.empty()) {
		// There are three seats, and 0 stands for an empty one: {2, 5} becomes {2, 5, 0}, while of
		// five idle beauties the first three go.
		seats.resize(3);
		life.does("startSlim", {id, seats[0], seats[1], seats[2], EMBeautySlimTime::HOUR_10,
		                        lord.coin < lord.heroSoul ? EMProperties::COIN : EMProperties::HERO_SOUL});
	}
}

const DailyHabit habit("beauties", [](Life& life) {
	if (!life.isOpen(EMFunction::beauty)) {
		return;
	}
	for (int index = 1; index <= life.lord().beauty.size(); ++index) {
		raise(life, index);
	}
	for (int id = 1; id <= life.lord().beauty_slimHouse.size(); ++id) {
		useRoom(life, id);
	}
});

} // namespace
