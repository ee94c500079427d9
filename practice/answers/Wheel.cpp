/*
 * Runs a prize wheel of ten slots for each player, where every slot can be won once. Showing the
 * wheel deals a new one when the stored one belongs to another game day, and flushing deals one
 * for an item; both use renew. Turning picks one free slot or all of them and leaves the sale to
 * take. A turn never renews: an outdated wheel is an error until it is shown again.
 */
#include "engine/Random.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/GameDay.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/HeroGrowth.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/State.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace practice {

namespace {

// One of these lies on each wheel. It is worth 200 yuanbao, four turns.
const Goods mainPrizes = {
    {.em_properties = EMProperties::MONEY, .count = 200},
    {.em_properties = EMProperties::STYLE_SOUL, .count = 2000},
    {.em_properties = EMProperties::COIN, .count = 400000},
    {.em_properties = EMProperties::PROP, .id = PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID, .count = 200},
};

// The others are worth 40 yuanbao each, so that ten turns bring a little more than they cost.
const Goods smallPrizes = {
    {.em_properties = EMProperties::COIN, .count = 80000},
    {.em_properties = EMProperties::HERO_SOUL, .count = 60000},
    {.em_properties = EMProperties::STYLE_SOUL, .count = 400},
    {.em_properties = EMProperties::CIMELIA_FRAGMENT, .count = 13},
    {.em_properties = EMProperties::PROP, .id = EMProp::EQUIP_BREAK_QIANGHUASHI, .count = 200},
    {.em_properties = EMProperties::PROP, .id = PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID, .count = 40},
    {.em_properties = EMProperties::PROP, .id = EMProp::BEAUTY_BREAK_NVWASHI, .count = 13},
    {.em_properties = EMProperties::PROP, .id = EMProp::BEAUTY_HONGYUERZHUI, .count = 800},
    {.em_properties = EMProperties::PROP, .id = EMProp::BEAUTY_ZHENZHUERZHUI, .count = 800},
};

// `prizes` and `taken` run in parallel: the same index means the same slot, so they are replaced
// together.
struct Wheel {
	Goods prizes;
	std::vector<packed::State> taken;
	// Zero until the first renewal, which makes the wheel of a new player out of date.
	std::int64_t renewsAt = 0;
};

// Fragments of one of the heroes who can be recruited, as many as are worth a small prize.
packed::Item heroFragments(Player& player)
{
	std::vector<int> heroes;
	for (const auto& hero : player.design().heroes) {
		if (hero->info->quality == EMQuality::PURPLE && hero->info->recruit_normal_weight > 0) {
			heroes.push_back(hero->id);
		}
	}
	// The first hero after shuffling is the random choice. The design must hold at least one
	// purple hero with a positive weight.
	player.server.dice.shuffle(heroes);
	return {.em_properties = EMProperties::HERO_FRAGMENT, .id = heroes.front(), .count = 10};
}

// Eleven candidates, nine fixed ones plus fragments and pills, are shuffled and cut to nine. The
// main prize fills the tenth slot.
void renew(Player& player)
{
	constexpr std::size_t slots = 10;
	engine::Random& dice = player.server.dice;
	Goods prizes = smallPrizes;
	prizes.push_back(heroFragments(player));
	prizes.push_back(breakthroughPills(player, dice.whole(0, 1000), 39));
	dice.shuffle(prizes);
	// Needs at least nine candidates, because resize would fill up a shorter list with empty
	// items.
	prizes.resize(slots - 1);
	prizes.push_back(mainPrizes[dice.whole(0, mainPrizes.size() - 1)]);
	// Without this second shuffle the main prize would always lie in the last slot.
	dice.shuffle(prizes);
	player.of<Wheel>() = {std::move(prizes), std::vector<packed::State>(slots),
	                      Utils::getGameNextDayTime(player.server.now())};
}

bool isOutOfDate(Player& player)
{
	// Every moment of a game day has the same next day time, so a difference means that the wheel
	// was dealt on another day.
	return player.of<Wheel>().renewsAt != Utils::getGameNextDayTime(player.server.now());
}

Reply show(Player& player)
{
	if (isOutOfDate(player)) {
		renew(player);
	}
	const Wheel& wheel = player.of<Wheel>();
	return {{"items", pack(wheel.prizes)}, {"drawIndexs", pack(wheel.taken)}, {"lastUpdateTime", wheel.renewsAt}};
}

Reply flush(Player& player)
{
	// Paid first, so that a refusal leaves the old wheel and its taken slots as they were.
	if (const int refusal =
	        player.trade({{.em_properties = EMProperties::PROP, .id = EMProp::SHUA_XIN_ORDER, .count = 1}})) {
		return refusal;
	}
	renew(player);
	// The wheel is of today now, so show doesn't deal another one.
	return show(player);
}

// Sells the prizes of these slots.
Reply take(Player& player, const std::vector<std::size_t>& slots, int price)
{
	Wheel& wheel = player.of<Wheel>();
	Goods prizes;
	for (const std::size_t slot : slots) {
		prizes.push_back(wheel.prizes[slot]);
	}
	// `price` is for all the slots together. They are marked only after the trade, so a refused
	// one leaves them free.
	if (const int refusal = player.trade({{.em_properties = EMProperties::MONEY, .count = price}}, prizes)) {
		return refusal;
	}
	for (const std::size_t slot : slots) {
		wheel.taken[slot].state = 1;
	}
	return {{"items", pack(prizes)}};
}

Reply turn(Player& player, bool takesAll)
{
	if (isOutOfDate(player)) {
		return EMError::HERO_STYLE_TURN_TABLE_TIME_OUT;
	}
	// Collects the indices of the slots that are still free; a turn draws from these alone and
	// can't hit a taken one.
	const Wheel& wheel = player.of<Wheel>();
	std::vector<std::size_t> free;
	for (std::size_t slot = 0; slot < wheel.taken.size(); ++slot) {
		if (!wheel.taken[slot].state) {
			free.push_back(slot);
		}
	}
	if (free.empty()) {
		return EMError::HERO_STYLE_HAVE_FINISH_TURN_TABLE_TIMES;
	}
	if (takesAll) {
		// The price is the same however many slots are left: three cost as much as ten.
		return take(player, free, PubDesignGlobal::GET_ALL_STYLETURNTABLE_COST_MONEY);
	}
	// Both bounds can be drawn, hence the size minus one.
	const std::size_t slot = free[player.server.dice.whole(0, free.size() - 1)];
	Reply reply = take(player, {slot}, PubDesignGlobal::USE_ONE_STYLETURNTABLE_COST_MONEY);
	// The client's numbers begin with 1, so slot 0 is sent as 1.
	reply.values.set("tableNum", static_cast<int>(slot) + 1);
	return reply;
}

const Feature wheel([](Answers& answer) {
	answer("queryTurnTableDatas", show);
	answer("flushTurnTableDatas", flush);
	answer("startTurnTableUseOneTimes", [](Player& player) { return turn(player, false); });
	answer("startTurnTableUseTenTimes", [](Player& player) -> Reply {
		// The VIP right is needed only for taking everything, and is checked before the state of
		// the wheel.
		if (player.timesAllowed(EmVipRight::turntable_all_receive) < 1) {
			return EMError::NOT_ENOUGH_VIP;
		}
		return turn(player, true);
	});
});

} // namespace

} // namespace practice
