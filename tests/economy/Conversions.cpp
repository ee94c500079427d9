/*
 * Searches for circles of conversions that would let a player multiply his goods. The constructor
 * signs in a player, gives him plenty of everything and saves that state as rich. tryAll then
 * sends the requests one by one, and convert records how each changes his belongings. From these
 * records usesFor works out the most that each kind can become of a wanted kind. The test asks
 * this for each currency about itself, where more than 1 would be a gain out of nothing.
 */
#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/PropDM.h"
#include "kq/model/PubModel.h"
#include "practice/Guilds.h"
#include "practice/Player.h"
#include "practice/Server.h"
#include "practice/answers/Merchants.h"
#include "tests/PlainClient.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMRecruit.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Stage.h"
#include "vtk/packed/StyleHero.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

using engine::Value;

namespace {

// A kind of goods: its EMProperties and its id.
using Kind = std::pair<int, int>;
using Amounts = std::map<Kind, double>;

// Lists what he owns by kind, with id 0 for currencies. Adding 0.0 turns the numbers into doubles,
// since a braced list doesn't accept an int where it would have to be narrowed.
Amounts belongingsOf(const practice::Player& player)
{
	Amounts all = {
	    {{EMProperties::COIN, 0}, player.coin + 0.0},
	    {{EMProperties::MONEY, 0}, player.money + 0.0},
	    {{EMProperties::LIFE, 0}, player.life.amount + 0.0},
	    {{EMProperties::ENERGY, 0}, player.energy.amount + 0.0},
	    {{EMProperties::HERO_SOUL, 0}, player.heroSoul + 0.0},
	    {{EMProperties::SOUL_F, 0}, player.soulF + 0.0},
	    {{EMProperties::STYLE_SOUL, 0}, player.styleSoul + 0.0},
	    {{EMProperties::PVP_POINT, 0}, player.pvpPoint + 0.0},
	    {{EMProperties::CIMELIA_FRAGMENT, 0}, player.cimeliaFragment + 0.0},
	    {{EMProperties::GUILD_CONTRIBUTION, 0}, player.membership.contribution + 0.0},
	};
	for (const packed::Slot& item : player.items) {
		if (item.em_properties == EMProperties::PROP) {
			// A prop may lie in several places of the bag, so its counts are added up. Gems and
			// cards are entered once for each id.
			all[{EMProperties::PROP, item.id}] += item.count;
		}
	}
	for (const packed::Gem& gem : player.gems) {
		all[{EMProperties::EQUIP_GEM, gem.id}] = gem.count;
	}
	for (const packed::StyleHero& card : player.hero_stylePackage) {
		all[{EMProperties::STYLE_HERO, card.id}] = card.count;
	}
	return all;
}

// Finds out what a player can turn into what, by doing it. He has everything, and after each attempt he has it again.
class Conversions : public testing::Test {
protected:
	Conversions()
	{
		// A fixed seed makes the lucky requests bring the same in each run.
		server.dice.seed(1);
		client.signIn("lv90");
		player = &server.player("lv90");
		practice::leadGuild(*player);
		// Set before tryAll, which goes through all offers of the guild's shop.
		practice::guildOf(*player)->shopLevel = 10;
		prepare();
		// Copies only the PlayerRecord part of the player, after prepare and before the first
		// attempt changes anything.
		rich = *player;
		tryAll();
	}

	// The most of these goods that one of each kind can become, by the names of the conversions that lead there.
	struct Use {
		double worth = 0;
		std::string way;
	};
	std::map<Kind, Use> usesFor(const Kind& wanted) const;

private:
	struct Conversion {
		std::string name;
		// What one request changes on average: negative for what it takes, positive for what it
		// brings.
		Amounts changes;
	};

	void prepare();
	void tryAll();
	// Sends a request several times, since what it brings may depend on luck.
	void convert(std::string_view request, std::vector<Value> arguments = {}, int times = 1);
	// Places count from 1, and count itself is included. The arguments are made anew for each
	// place.
	void convertEach(std::string_view request, int count, auto argumentsFor)
	{
		for (int place = 1; place <= count; ++place) {
			convert(request, argumentsFor(place));
		}
	}

	engine::Engine running{{.application = "app"}};
	practice::Server server;
	// Needs the server above it, so the order of these members matters.
	PlainClient client{server};
	practice::Player* player = nullptr;
	practice::PlayerRecord rich;
	std::vector<Conversion> conversions;
};

void Conversions::prepare()
{
	constexpr int plenty = 1000000;
	practice::Player& lord = *player;
	lord.vip = 15;
	lord.coin = lord.money = lord.heroSoul = lord.soulF = lord.styleSoul = lord.pvpPoint = lord.cimeliaFragment =
	    plenty;
	lord.life.amount = lord.energy.amount = lord.membership.contribution = plenty;
	std::ranges::fill(lord.items, packed::Slot());
	int place = 0;
	for (const auto& prop : server.design().Props) {
		// The bag must have a place for each prop of the design, as the place isn't checked
		// against its size.
		packed::Slot& slot = *lord.items[++place];
		slot.em_properties = EMProperties::PROP;
		slot.id = prop->em_prop;
		slot.count = 1000;
	}
	lord.heroes = {};
	lord.hero_stylePackage = {};
	for (const auto& hero : server.design().heroes) {
		const int id = hero->id;
		packed::Hero owned;
		owned.id = id;
		owned.owned = 1;
		lord.heroes.add(owned);
		lord.hero_stylePackage.add({id, 5});
	}
	lord.gems = {};
	constexpr int gems = 55;
	for (int gem = 1; gem <= gems; ++gem) {
		lord.gems.add({gem, 100});
	}
}

void Conversions::convert(std::string_view request, std::vector<Value> arguments, int times)
{
	Amounts changes;
	for (int time = 0; time < times; ++time) {
		// Puts back the saved record, so that no attempt depends on those before it. The cast
		// limits the assignment to the record and leaves the rest of the Player alone.
		static_cast<practice::PlayerRecord&>(*player) = rich;
		const Amounts before = belongingsOf(*player);
		client.ask(request, arguments);
		for (const auto& [kind, amount] : belongingsOf(*player)) {
			const auto held = before.find(kind);
			// Divided by the number of attempts, the sum becomes an average: if 6 of 30 attempts
			// bring 10 each, the change is 2. A kind that he didn't have before counts from 0.
			changes[kind] += (amount - (held == before.end() ? 0 : held->second)) / times;
		}
	}
	// What stays the same is neither price nor gain. A refused request usually leaves nothing at
	// all, and usesFor skips it for want of a price.
	std::erase_if(changes, [](const auto& change) { return change.second == 0; });
	std::string name(request);
	for (const Value& argument : arguments) {
		name += " " + std::to_string(argument.toInt());
	}
	conversions.push_back({name, std::move(changes)});
}

void Conversions::tryAll()
{
	const PubModel& design = server.design();
	const auto numbered = [](int place) { return std::vector<Value>{place}; };
	convertEach("buyItemOfPropShopMethodTwo", design.propshops.lastNumber(), [](int place) {
		return std::vector<Value>{place, 0};
	});
	convertEach("autoBuyItemFromShop", design.getAllAddPropShops().lastNumber(), [](int place) {
		return std::vector<Value>{Value::list({place, 1})};
	});
	// The offers have ids of their own, so they must be loaded before they can be bought.
	const Value honourShop = client.ask("Shop.loadShopItems", {1});
	for (const Value& offer : honourShop["shopItems"].items()) {
		convert("buyItemOfPropShopMethodTwo", {offer["shopItemId"], 1});
	}
	convertEach("Guild.buyShopItem", design.getAllGuildShops().size(), [&](int place) {
		// The key is read from the guild again for each purchase.
		return std::vector<Value>{practice::guildOf(*player)->shopKey, place};
	});
	convertEach("exchangeStyleHero", design.getAllStyleshop().size(), numbered);
	// The sizes come from rich, which stays as it is while the attempts change the player.
	convertEach("meltingStyleHero", rich.hero_stylePackage.size(), numbered);
	convertEach("composeGem", rich.gems.size(), numbered);
	convertEach("composeSkillProp", EMProp::SUPER_SKILLBOOK, numbered);
	convertEach("openPropBox", rich.items.size(), numbered);
	convertEach("useProp2", rich.items.size(), numbered);
	convert("donateCoin", {10000});
	convert("donateMoney", {100});
	convert("buyLife");
	convert("buyEnergy");
	convert("shakeMoneyTree");
	// One attempt at these would say little, so the average of 30 is taken.
	constexpr int often = 30;
	convert("meltingOneByCoin", {}, often);
	convert("doSearch", {}, often);
	for (const int draw : {EMRecruit::COIN_TEN, EMRecruit::MONEY_TEN}) {
		convert("recruit", {draw}, often);
	}
	constexpr int visits = 5;
	for (int visit = 0; visit < visits; ++visit) {
		practice::sendMerchant(*player);
		convertEach("BuySuperMysteryShopItem", 8, numbered);
		client.ask("refreshMysteryShop");
		convertEach("buyMysteryShopItem", 8, numbered);
		client.ask("flushTurnTableDatas");
		convert("startTurnTableUseTenTimes");
	}
}

std::map<Kind, Conversions::Use> Conversions::usesFor(const Kind& wanted) const
{
	// Works backwards from the goal: one of the wanted kind is worth 1 and needs no conversion,
	// and all other kinds get their worth from what they lead to.
	std::map<Kind, Use> uses{{wanted, {1, ""}}};
	// Each round finds ways that are one conversion longer.
	constexpr int longest = 8;
	// The fixed number of rounds also ends the search if there is a circle with a gain, whose
	// worth would rise in each round.
	for (int round = 0; round < longest; ++round) {
		for (const Conversion& conversion : conversions) {
			// Some take coins besides what they convert.
			const auto isPrice = [](const auto& change) { return change.second < 0; };
			const auto first = std::ranges::find_if(conversion.changes, isPrice);
			if (first == conversion.changes.end()) {
				continue;
			}
			// The changes are sorted by kind. If two are negative, the second is taken as the
			// price and the first is left out: of -5000 coins and -10 fragments, the fragments
			// count if coins sort first.
			const auto other = std::find_if(std::next(first), conversion.changes.end(), isPrice);
			const auto& price = other == conversion.changes.end() ? *first : *other;
			Use use{0, conversion.name};
			for (const auto& [kind, change] : conversion.changes) {
				// Gains that aren't known to lead to the wanted kind add nothing, though a later
				// round may know more.
				if (const auto known = change > 0 ? uses.find(kind) : uses.end(); known != uses.end()) {
					use.worth += change * known->second.worth;
					use.way += known->second.way.empty() ? "" : ", then " + known->second.way;
				}
			}
			// The price is negative, hence the sign. If 10 of a kind bring 4 of another that is
			// worth 0.5, one of them is worth 4 * 0.5 / 10 = 0.2.
			use.worth /= -price.second;
			// A kind seen for the first time starts with a worth of 0. A new way must be better by
			// more than a thousandth, so rounding alone can't replace a way with an equal one.
			if (Use& best = uses[price.first]; use.worth > best.worth * 1.001) {
				best = std::move(use);
			}
		}
	}
	return uses;
}

} // namespace

TEST_F(Conversions, NeverEndWithMoreThanTheyBeganWith)
{
	for (const int currency : {EMProperties::MONEY, EMProperties::COIN, EMProperties::HERO_SOUL,
	                           EMProperties::STYLE_SOUL, EMProperties::PVP_POINT, EMProperties::GUILD_CONTRIBUTION,
	                           EMProperties::CIMELIA_FRAGMENT, EMProperties::LIFE, EMProperties::ENERGY}) {
		const Kind kind{currency, 0};
		// The worth begins at 1 with an empty way and is replaced only by something higher, so it
		// exceeds 1 just when some way leads back with a gain. The way then names the conversions
		// in order.
		const Use circle = usesFor(kind)[kind];
		EXPECT_LE(circle.worth, 1) << currency << " grows by " << circle.way;
	}
}
