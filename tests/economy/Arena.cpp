/*
 * Gives a lord his daily habit in the arena, once that function is open to him: he fights for a
 * better rank, then spends part of the honour earned today. Both steps ask the server for a list
 * first and do nothing if there is no reply.
 */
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
		// The last better opponent in the list wins: at rank 10, a list of 5, 8 and 12 leads to 8.
		if (opponent["rank"].number() < (*ladder)["rank"].number()) {
			next = opponent;
		}
	}
	if (!next.isNone()) {
		life.does("pvpMethodTwo", {next["user_id"], next["rank"]}, 40);
	}
}

// Spends half of today's honour on today's offers, and saves the rest for costumes.
void shop(Life& life)
{
	// A reference, so that each purchase counts in the next check. With 100 earned and 10 spent, a
	// price of 40 is still possible, but 41 isn't.
	const Day::Flow& honour = life.today("honour");
	constexpr int cheapest = 40;
	const auto canSpend = [&honour](int price) { return honour.spent + price <= honour.earned / 2; };
	if (!canSpend(cheapest)) {
		return;
	}
	constexpr int shop = 1;
	const auto offers = life.ask("Shop.loadShopItems", {shop}, 0);
	for (const Value& offer : offers ? (*offers)["shopItems"].items() : Value().items()) {
		const packed::Item item = packed::read<packed::Item>(offer["item"].text());
		const int price = packed::read<packed::Item>(offer["consume"].text()).count;
		while (offer["buyLimitType"].integer() && life.wants(item) && canSpend(price) &&
		       life.does("buyItemOfPropShopMethodTwo", {offer["shopItemId"], shop})) {
		}
	}
}

const DailyHabit habit("arena", [](Life& life) {
	if (!life.isOpen(EMFunction::pvp)) {
		return;
	}
	climb(life);
	shop(life);
});

} // namespace
