/*
 * Handles the requests about a player's beauties: summoning, raising their quality, lingering,
 * choosing a follower and the slimming rooms. The paid requests check everything first, then
 * trade, and change the beauty's record only if the trade isn't refused. A room goes through a
 * cycle: it is opened by level, filled with beauties for some hours, and emptied when its output
 * is collected. Requests name beauties by their number, and so do the seats of the rooms, while
 * design rows, favours and the follower go by id. Favours are kept apart from the beauties' own
 * records.
 */
#include "practice/answers/Beauties.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautyQualityDM.h"
#include "kq/dm/BeautySlimDM.h"
#include "kq/dm/LevelBeautySlimDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Beauties.h"
#include "kq/rules/Quality.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMBeautySlimTime.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMFavorAddVal.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <map>
#include <memory>

using engine::Value;

namespace practice {

namespace {

using Design = PubDesignGlobal;

// How fond the beauties are of a player, by their ids.
struct Favours {
	// Entries come into being on first access, with value 0 and time 0.
	struct Favour {
		int value = 0;
		std::int64_t changedAt = 0;
	};
	std::map<int, Favour> all;
};

// Null if the player has not summoned a beauty with this number.
packed::Beauty* calledBeauty(Player& player, int beautyIndex)
{
	packed::Beauty* const beauty = player.beauty[beautyIndex];
	return beauty && beauty->called ? beauty : nullptr;
}

Reply summon(Player& player, int beautyIndex)
{
	// An entry exists for beauties who have not been summoned too; the called flag makes the
	// difference. That is why this looks her up directly and not through calledBeauty.
	const packed::Beauty* const beauty = player.beauty[beautyIndex];
	if (!beauty || beauty->called) {
		return EMError::PARAM_ERROR;
	}
	const auto row = player.design().getBeauty(beauty->id);
	if (!row) {
		return EMError::PARAM_ERROR;
	}
	if (player.level < row->call_level) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	if (player.vip < row->call_vip) {
		return EMError::NOT_ENOUGH_VIP;
	}
	// The price and the beauty are the two sides of one trade, so a refusal is passed on as the
	// reply and nothing else has to be undone.
	return player.trade(goodsOf(row->callDrops), {{.em_properties = EMProperties::BEAUTY, .id = beauty->id}});
}

Reply breakThrough(Player& player, int beautyIndex)
{
	const packed::Beauty* const beauty = calledBeauty(player, beautyIndex);
	if (!beauty) {
		return EMError::PARAM_ERROR;
	}
	// At the top there is no next quality. The current one then stands in for it, and the
	// comparison below turns that into the limit error.
	const int next = Utils::getHeroQualityNext(beauty->em_heroQuality).value_or(beauty->em_heroQuality);
	if (next == beauty->em_heroQuality) {
		return EMError::MAX_QUALITY_LIMIT;
	}
	// The costs stand at the quality that she has now, not at the one she will reach.
	const auto tier = player.design().getBeauty(beauty->id)->qualities[beauty->em_heroQuality];
	if (!tier) {
		return EMError::PARAM_ERROR;
	}
	if (const int refusal = player.trade(goodsOf(tier->costs))) {
		return refusal;
	}
	// Only after the payment. The pointer above is to const, so the change needs a lookup of its
	// own.
	player.beauty[beautyIndex]->em_heroQuality = next;
	pleaseBeauty(player, player.beauty[beautyIndex]->id, EMFavorAddVal::BREAK);
	return {};
}

Reply linger(Player& player, int beautyIndex, int times)
{
	const packed::Beauty* const beauty = calledBeauty(player, beautyIndex);
	if (!beauty) {
		return EMError::PARAM_ERROR;
	}
	const auto row = player.design().getBeauty(beauty->id);
	const int most = LevelBeautyDM(row, beautyIndex, *beauty).getAllLingerTimes();
	// All or nothing: with a limit of 25 and 18 times used, ten more are refused because 28 is too
	// many, though seven single ones would still pass.
	if (beauty->lingerTimes + times > most) {
		return EMError::BEAUTY_LINGER_MAX_TIME_LIMIT;
	}
	// The price depends on how often he has lingered already, so it has to be worked out before
	// lingerTimes is raised.
	const auto price = LingeringPrice::of(beauty->lingerTimes, times);
	if (const int refusal = player.trade(
	        {{.em_properties = EMProperties::COIN, .count = static_cast<int>(price.coin)},
	         {.em_properties = EMProperties::PROP, .id = row->gift, .count = static_cast<int>(price.gifts)}})) {
		return refusal;
	}
	player.beauty[beautyIndex]->lingerTimes += times;
	// Ten times bring exactly LINGER_TEN and a single time a tenth of it, without any fraction.
	pleaseBeauty(player, player.beauty[beautyIndex]->id, times * EMFavorAddVal::LINGER_TEN / 10);
	player.count(EMDailyMission::BEAUTY_LINGER, times);
	return {};
}

Reply lingerTenTimes(Player& player, int beautyIndex)
{
	// Only the VIP right is checked here. The limit, the price and the effects are the same as for
	// ten single times and are left to linger.
	return player.timesAllowed(EmVipRight::a_key_lingering) > 0 ? linger(player, beautyIndex, 10)
	                                                            : EMError::NOT_ENOUGH_VIP;
}

// Number 0 dismisses the follower.
Reply follow(Player& player, int beautyIndex)
{
	const packed::Beauty* const beauty = calledBeauty(player, beautyIndex);
	// Any other number without a summoned beauty is an error, so a wrong number can't dismiss the
	// follower by accident.
	if (!beauty && beautyIndex != 0) {
		return EMError::PARAM_ERROR;
	}
	player.beauty_follower = beauty ? beauty->id : 0;
	return {};
}

Reply queryFavours(Player& player)
{
	Value beautys = Value::list();
	for (const packed::Beauty& beauty : player.beauty) {
		if (beauty.called) {
			// For a beauty whom nobody has pleased yet, this creates the entry, and the client
			// gets zeros.
			const Favours::Favour& favour = player.of<Favours>().all[beauty.id];
			beautys.append(Value::record(
			    {{"beautyId", beauty.id}, {"favorValue", favour.value}, {"updateTime", favour.changedAt}}));
		}
	}
	return {{"beautys", beautys}};
}

using Seats = std::array<int, 3>;

bool isIdle(Player& player, int beautyIndex)
{
	// A room whose time is over still holds its beauties until it is collected, because only
	// collecting clears the seats.
	return calledBeauty(player, beautyIndex) &&
	       std::ranges::none_of(player.beauty_slimHouse, [beautyIndex](const packed::SlimRoom& room) {
		       return std::ranges::count(room.beauties, beautyIndex) > 0;
	       });
}

// The seats are taken from the first one on, each by another idle beauty.
bool canSit(Player& player, const Seats& seats)
{
	// The first empty seat ends the taken ones. {3, 5, 0} can pass; {3, 0, 5} fails for the gap,
	// {3, 3, 0} for the double, and {0, 0, 0} because nobody sits.
	const auto end = std::ranges::find(seats, 0);
	return end != seats.begin() && std::all_of(end, seats.end(), [](int index) { return index == 0; }) &&
	       std::all_of(seats.begin(), end,
	                   [&](int index) { return std::ranges::count(seats, index) == 1 && isIdle(player, index); });
}

Reply startRoom(Player& player, int roomId, int first, int second, int third, int hours, int em_properties)
{
	const Seats seats{first, second, third};
	packed::SlimRoom* const room = player.beauty_slimHouse[roomId];
	const bool isProduct = em_properties == EMProperties::COIN || em_properties == EMProperties::MONEY ||
	                       em_properties == EMProperties::HERO_SOUL;
	// A product other than 0 marks a room as in use, even when its time is over. So a second start
	// can't overwrite an output that waits to be collected.
	if (!room || !room->opened || room->em_properties != 0 || !isProduct || !EMBeautySlimTime::constains(hours) ||
	    !canSit(player, seats)) {
		return EMError::PARAM_ERROR;
	}
	constexpr int hour = 3600;
	room->end = player.server.now() + hours * hour;
	// The hours are kept beside the end because the output is worked out from them only at
	// collection.
	room->em_beautySlimTime = hours;
	room->em_properties = em_properties;
	std::ranges::copy(seats, room->beauties.begin());
	player.count(EMDailyMission::BEAUTY_SLIM);
	return {};
}

// Every room brings some yuanbao beside its product.
Goods outputOf(Player& player, const packed::SlimRoom& room)
{
	const LevelBeautySlimDM model{player.design().getBeautySlim(room.id), 0, 0, 0, {}, true};
	std::vector<BeautyPtr> beauties;
	for (const int index : room.beauties) {
		// Numbers that don't lead to a summoned beauty, such as empty seats, add nothing.
		if (const packed::Beauty* const beauty = calledBeauty(player, index)) {
			beauties.push_back(std::make_shared<LevelBeautyDM>(player.design().getBeauty(beauty->id), index, *beauty));
		}
	}
	// What counts is whether the event runs at the moment of collecting, not when the room was
	// started.
	const int times = isRunning(player.server, EMActivity::SLIM_BEAUTY_DOUBLE_REWARD) ? 2 : 1;
	const int hours = room.em_beautySlimTime;
	const auto [lowest, highest] = LevelBeautySlimDM::getOutputMoney(beauties);
	// The hourly bounds are stretched over the whole time before the roll. With 1.5 to 2.5 an hour
	// and 8 hours, the dice give 12 to 20.
	const int money =
	    static_cast<int>(player.server.dice.whole(static_cast<int>(lowest * hours), static_cast<int>(highest * hours)));
	const int product = static_cast<int>(model.getOutputValue(room.em_properties, beauties) * hours);
	// If yuanbao is the product as well, both amounts go into one entry, so that the same goods
	// aren't listed twice.
	if (room.em_properties == EMProperties::MONEY) {
		return {{.em_properties = EMProperties::MONEY, .count = times * (product + money)}};
	}
	return {{.em_properties = room.em_properties, .count = times * product},
	        {.em_properties = EMProperties::MONEY, .count = times * money}};
}

Reply collect(Player& player, int roomId)
{
	packed::SlimRoom* const room = player.beauty_slimHouse[roomId];
	// Collecting is possible from the very second in which the time ends. An empty room has
	// product 0 and is refused.
	if (!room || room->em_properties == 0 || room->end > player.server.now()) {
		return EMError::PARAM_ERROR;
	}
	// Must come before the room is reset, which wipes the product, the hours and the seats that
	// the output depends on. After the reset, a repeated request finds an empty room and gets
	// nothing.
	const Goods output = outputOf(player, *room);
	*room = {.id = room->id, .opened = 1};
	return player.give(output);
}

// The player's level and VIP level open rooms. Worlds may be older than some of the beauties.
void update(Player& player)
{
	for (const auto& row : player.design().beauties) {
		const int id = row->id;
		// The check by id makes this harmless to repeat each second. New entries start with the
		// quality of their design row and are not yet summoned.
		if (std::ranges::count(player.beauty, id, &packed::Beauty::id) == 0) {
			player.beauty.add({.id = id, .em_heroQuality = row->quality});
		}
	}
	for (packed::SlimRoom& room : player.beauty_slimHouse) {
		const auto row = player.design().getBeautySlim(room.id);
		// Rooms are only opened here, never shut, so one stays open even if its conditions are no
		// longer met. Rooms without a design row are left as they are.
		if (row && !room.opened && player.level >= row->level && player.vip >= row->vip) {
			room.opened = 1;
		}
	}
}

const Feature beauties([](Answers& answer) {
	// Because this runs each second, whatever raises a level or VIP level doesn't need to know
	// about the rooms.
	answer.eachSecond(update);
	answer("activateBeauty", summon);
	answer("qualityBeauty", breakThrough);
	answer("lingerBeauty", [](Player& player, int beautyIndex) { return linger(player, beautyIndex, 1); });
	answer("lingerTenTimesBeauty", lingerTenTimes);
	answer("setBeautyFollow", follow);
	answer("queryBeautyFavorValues", queryFavours);
	answer("startSlim", startRoom);
	answer("updateSlimTime", collect);
});

} // namespace

void pleaseBeauty(Player& player, int id, int value)
{
	Favours::Favour& favour = player.of<Favours>().all[id];
	// Favour doesn't go below zero: 5 with a change of -8 becomes 0. The time is renewed even if
	// the value stays the same.
	favour = {std::max(favour.value + value, 0), player.server.now()};
}

} // namespace practice
