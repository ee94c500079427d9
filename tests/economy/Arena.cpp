#include "tests/economy/Life.h"

#include "practice/Server.h"
#include "vtk/pub/PubDesign.h"

using engine::Value;

namespace {

// He challenges the next better lord whenever he has recovered from the last duel.
void climb(Life& life)
{
	const practice::Player& lord = life.lord();
	if (lord.pvpTimes >= PubDesign::DEAFAULT_PVP_CHALLENGE_TIME || lord.pvpNextTime > lord.server.now()) {
		return;
	}
	const auto ladder = life.ask("loadPvpOpps", {}, 0);
	Value next;
	for (const Value& opponent : ladder ? (*ladder)["pvpOpps"].items() : Value().items()) {
		if (opponent["rank"].number() < (*ladder)["rank"].number()) {
			next = opponent;
		}
	}
	if (!next.isNone()) {
		life.does("pvpMethodTwo", {next["user_id"], next["rank"]}, 40);
	}
}

const DailyHabit habit("arena", [](Life& life) {
	if (!life.isOpen(EMFunction::pvp)) {
		return;
	}
	climb(life);
	if (life.isFirstToday("honour shop")) {
		constexpr int shop = 1;
		const auto offers = life.ask("Shop.loadShopItems", {shop}, 5);
		for (const Value& offer : offers ? (*offers)["shopItems"].items() : Value().items()) {
			const packed::Item item = packed::read<packed::Item>(offer["item"].text());
			while (offer["buyLimitType"].integer() && !life.hasPlentyOf(item) &&
			       life.does("buyItemOfPropShopMethodTwo", {offer["shopItemId"], shop})) {
			}
		}
	}
});

} // namespace
