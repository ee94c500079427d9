/*
 * Answers the requests about treasures, from drawing them to wearing them. Melting pays with coin
 * or money and puts random treasures into the pool of that currency, pickUp moves them on into the
 * bag, and from there they are worn, or devoured to give their experience to another. Pools, bag
 * and worn treasures are lists of numbered places that count from 1. A place is emptied by setting
 * its id to 0 and not by removing it, so the other numbers stay valid and freePlace can use it
 * again.
 */
#include "kq/rules/Treasures.h"

#include "engine/NearestInt.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CimeliaSlots.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Levels.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <set>
#include <tuple>
#include <utility>
#include <vector>

namespace practice {

namespace {

using Cimelias = Numbered<packed::Cimelia>;
using Design = PubDesignGlobal;

constexpr int poolSize = Design::MAX_CIMELIA_COIN_POOL_PACK_NUM;
// Both pools share poolSize, so the build has to stop if their limits ever differ.
static_assert(Design::MAX_CIMELIA_MONEY_POOL_PACK_NUM == poolSize);

// Null if there is no treasure at this place.
packed::Cimelia* at(Cimelias& cimelias, int place)
{
	packed::Cimelia* const cimelia = cimelias[place];
	return cimelia && cimelia->id > 0 ? cimelia : nullptr;
}

int countOf(const Cimelias& cimelias)
{
	// The size of the list won't do here, because it includes places that have been emptied.
	return static_cast<int>(std::ranges::count_if(cimelias, [](const auto& cimelia) { return cimelia.id > 0; }));
}

// Null if all places are taken.
packed::Cimelia* freePlace(Cimelias& cimelias, int places)
{
	// Fills gaps before the list grows. The place that is returned is still empty, so the caller
	// has to fill it, or the next call finds the same one.
	if (const auto place = std::ranges::find(cimelias, 0, &packed::Cimelia::id); place != cimelias.end()) {
		return &*place;
	}
	if (cimelias.size() >= places) {
		return nullptr;
	}
	cimelias.add({});
	return cimelias[cimelias.size()];
}

int qualityOf(const Player& player, int id)
{
	const auto row = player.design().getCimelia(id);
	return row ? row->quality : 0;
}

int propertyOf(const Player& player, int id)
{
	const auto row = player.design().getCimelia(id);
	return row ? treasureProperty(*row) : 0;
}

// The column of the design table that holds the chances.
using Weight = double CimeliaDM::*;

// Moves a random treasure into the pool, which has room for it.
packed::Cimelia melt(Player& player, Cimelias& pool, Weight weight)
{
	const auto drawn = player.server.dice.draw(player.design().getAllCimelias(),
	                                           [&](const Found<CimeliaDM>& row) { return (*row).*weight; });
	// The caller must have checked that there is room, because the result of freePlace is used at
	// once. A new treasure starts with no experience.
	return *freePlace(pool, poolSize) = {(*drawn)->id, 0};
}

// Melts with coin, once or until the pool, the coin or the steps end.
Reply meltByCoin(Player& player, bool isAutomatic)
{
	std::vector<packed::Cimelia> found;
	int fragments = 0;
	int refusal = EMError::SUCCESS;
	do {
		const int price = static_cast<int>(meltingPrice(player.cimeliaStep));
		// The order matters: trade takes the coin, so it may run only when the step and the room
		// in the pool are fine.
		refusal = player.cimeliaStep > meltingSteps ? EMError::PARAM_ERROR
		          : countOf(player.cimeliaCoinPool) >= poolSize
		              ? EMError::CIMELIA_POOL_FULL
		              : player.trade({{.em_properties = EMProperties::COIN, .count = price}});
		if (refusal) {
			break;
		}
		found.push_back(melt(player, player.cimeliaCoinPool, &CimeliaDM::melting_coin_weight));
		// The comparison adds 1 or 0. It uses the step at which this treasure was melted, so it
		// has to come before the step changes.
		fragments += player.server.dice.real() < Design::getRateOfFragmentByStep(player.cimeliaStep);
		const bool rises = player.server.dice.real() < Design::cimelia_melting_rate_to_next_step_coin();
		// Success leads one step up, failure back to 1. Once the step has passed meltingSteps,
		// melting with coin is refused until refine resets it.
		player.cimeliaStep = rises ? player.cimeliaStep + 1 : 1;
	} while (isAutomatic);
	// A refusal is reported only if nothing was melted. If the coin runs out after three
	// treasures, the reply holds these three and no error.
	if (found.empty()) {
		return refusal;
	}
	engine::increase(player.cimeliaFragment, fragments);
	player.count(EMDailyMission::CIMELIA_EXPLORE, static_cast<int>(found.size()));
	return {{"cimelias", pack(found)}, {"cimelia_fragment", fragments}};
}

Reply meltByMoney(Player& player, int times, int price)
{
	// Asks for room for all of them before paying, so ten are melted or none: with three free
	// places ten are refused.
	if (countOf(player.cimeliaMoneyPool) + times > poolSize) {
		return EMError::CIMELIA_POOL_FULL;
	}
	if (const int refusal = player.trade({{.em_properties = EMProperties::MONEY, .count = price}})) {
		return refusal;
	}
	std::vector<packed::Cimelia> found;
	for (int time = 0; time < times; ++time) {
		found.push_back(melt(player, player.cimeliaMoneyPool, &CimeliaDM::melting_money_weight));
	}
	player.count(EMDailyMission::CIMELIA_EXPLORE, times);
	return {{"cimelias", pack(found)}};
}

// Moves treasures from a pool into the bag while it has room. Junk becomes coin and needs none.
template <class Chosen>
Reply pickUp(Player& player, Cimelias& pool, Chosen isChosen)
{
	int coin = 0;
	// Stays like this if no treasure was chosen, and changes when one was chosen but didn't fit.
	int refusal = EMError::CIMELIA_POOL_EMPTY;
	bool hasMoved = false;
	for (packed::Cimelia& cimelia : pool) {
		if (cimelia.id == 0 || !isChosen(cimelia)) {
			continue;
		}
		if (cimelia.id == Design::CIMELIA_JUNK_ID) {
			coin += player.design().getCimelia(cimelia.id)->exp;
		} else if (packed::Cimelia* const place = freePlace(player.cimelias, player.cimeliaPackNum)) {
			*place = cimelia;
		} else {
			refusal = EMError::CIMELIA_PACKAGE_FULL;
			// Goes on instead of stopping, because junk further back can still become coin.
			continue;
		}
		cimelia = {};
		hasMoved = true;
	}
	// Moving a part counts as success. With one free place in the bag, two treasures and some
	// junk, the first treasure and the junk leave the pool, and the second treasure stays without
	// an error.
	if (!hasMoved) {
		return refusal;
	}
	Goods reward;
	if (coin > 0) {
		reward.push_back({.em_properties = EMProperties::COIN, .count = coin});
		player.trade({}, reward);
	}
	// Only the pool for coin has junk.
	return &pool == &player.cimeliaCoinPool ? Reply{{"reward", pack(reward)}} : Reply{};
}

Reply pickUpOne(Player& player, Cimelias& pool, int place)
{
	const packed::Cimelia* const chosen = at(pool, place);
	// Compares addresses and not ids, so a second treasure of the same kind stays where it is. An
	// empty place gives null, which matches nothing and ends in CIMELIA_POOL_EMPTY.
	return pickUp(player, pool, [chosen](const packed::Cimelia& cimelia) { return &cimelia == chosen; });
}

Reply pickUpAll(Player& player, Cimelias& pool)
{
	return pickUp(player, pool, [](const packed::Cimelia&) { return true; });
}

// The treasure takes over the experience of the others, which are used up.
Reply devour(const Player& player, packed::Cimelia* eater, const std::set<packed::Cimelia*>& eaten)
{
	// Everything is checked before anything is eaten. A null among the eaten stands for an empty
	// place and refuses the whole request.
	if (!eater || eaten.empty() || eaten.contains(eater) || eaten.contains(nullptr)) {
		return EMError::PARAM_ERROR;
	}
	if (Utils::getCimeliaLevelByExp(eater->exp) >= Design::MAX_CIMELIA_LEVEL) {
		return EMError::MAX_LEVEL_LIMIT;
	}
	for (packed::Cimelia* const food : eaten) {
		// What a treasure offers comes from the exp of its design row and from the experience it
		// has gathered itself.
		const double offered = player.design().getCimelia(food->id)->exp;
		eater->exp += static_cast<int>(Design::cimelia_upgrade_exp_offer(offered, food->exp));
		*food = {};
	}
	return {};
}

Reply devourChosen(Player& player, bool isUsed, int place, engine::Value eatenPlaces)
{
	// A set, so that a place named twice is eaten only once.
	std::set<packed::Cimelia*> eaten;
	for (const engine::Value& eatenPlace : eatenPlaces.items()) {
		eaten.insert(at(player.cimelias, eatenPlace.toInt()));
	}
	// The eater may be worn, but the eaten come from the bag alone.
	return devour(player, at(isUsed ? player.usedCimelias : player.cimelias, place), eaten);
}

// The best treasure that can still grow devours all others below PURPLE.
Reply devourAll(const Player& player, Cimelias& cimelias)
{
	std::vector<packed::Cimelia*> ordinary;
	for (packed::Cimelia& cimelia : cimelias) {
		if (propertyOf(player, cimelia.id) > 0) {
			ordinary.push_back(&cimelia);
		}
	}
	const auto worth = [&player](const packed::Cimelia* cimelia) {
		const bool canGrow = Utils::getCimeliaLevelByExp(cimelia->exp) < Design::MAX_CIMELIA_LEVEL;
		// Tuples compare from the left, so being able to grow outweighs quality, and quality
		// outweighs experience: (true, 2, 0) beats (false, 4, 900).
		return std::tuple(canGrow, qualityOf(player, cimelia->id), cimelia->exp);
	};
	const auto best = std::ranges::max_element(ordinary, {}, worth);
	std::set<packed::Cimelia*> eaten;
	for (packed::Cimelia* const cimelia : ordinary) {
		if (cimelia != *best && qualityOf(player, cimelia->id) < EMQuality::PURPLE) {
			eaten.insert(cimelia);
		}
	}
	// With no candidate the eater is null, and with nothing below PURPLE besides the best the set
	// is empty. Devour refuses both with PARAM_ERROR.
	return devour(player, best == ordinary.end() ? nullptr : *best, eaten);
}

Reply buy(Player& player, int id)
{
	const int price = treasureFragments(qualityOf(player, id));
	// A price of 0 means that the treasure can't be bought, not that it is free.
	if (price == 0) {
		return EMError::PARAM_ERROR;
	}
	const int refusal = player.trade({{.em_properties = EMProperties::CIMELIA_FRAGMENT, .count = price}},
	                                 {{.em_properties = EMProperties::CIMELIA, .id = id}});
	return refusal == EMError::PACK_FULL ? EMError::CIMELIA_PACKAGE_FULL : refusal;
}

// The lord wears at most one treasure for each property.
Reply putOn(Player& player, int place, int slot)
{
	packed::Cimelia* const cimelia = at(player.cimelias, place);
	const int property = cimelia ? propertyOf(player, cimelia->id) : 0;
	// An occupied slot is refused and not swapped, so the player has to take off the old treasure
	// first. The range is checked here because the slot serves as an index below.
	if (property == 0 || slot < 1 || slot > std::ssize(cimeliaSlotLevels) || at(player.usedCimelias, slot)) {
		return EMError::PARAM_ERROR;
	}
	if (player.level < cimeliaSlotLevels[slot - 1]) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	if (std::ranges::any_of(player.usedCimelias,
	                        [&](const auto& worn) { return propertyOf(player, worn.id) == property; })) {
		return EMError::CIMELIA_USING_RULE;
	}
	// The list grows only as far as needed: with one place so far, slot 3 makes it three long and
	// leaves slot 2 empty. The maximum keeps a low slot from cutting off higher ones.
	player.usedCimelias.resize(std::max(player.usedCimelias.size(), slot));
	*player.usedCimelias[slot] = std::exchange(*cimelia, {});
	return {};
}

Reply takeOff(Player& player, int slot)
{
	packed::Cimelia* const worn = at(player.usedCimelias, slot);
	if (!worn) {
		return EMError::PARAM_ERROR;
	}
	// The place is found before the treasure is taken off, so with a full bag it stays on.
	packed::Cimelia* const place = freePlace(player.cimelias, player.cimeliaPackNum);
	if (!place) {
		return EMError::CIMELIA_PACKAGE_FULL;
	}
	*place = std::exchange(*worn, {});
	return {};
}

Reply refine(Player& player)
{
	// Allowed only after the last step has been passed, which is just when meltByCoin refuses to
	// go on.
	if (player.cimeliaStep <= meltingSteps) {
		return EMError::PARAM_ERROR;
	}
	player.cimeliaStep = 1;
	return {};
}

const Feature treasures([](Answers& answer) {
	answer("meltingOneByCoin", [](Player& player) { return meltByCoin(player, false); });
	answer("autoMeltingByCoin", [](Player& player) { return meltByCoin(player, true); });
	answer("meltingOneByMoney",
	       [](Player& player) { return meltByMoney(player, 1, Design::CIMELIA_MELTING_ONE_MONEY); });
	answer("meltingTenByMoney",
	       [](Player& player) { return meltByMoney(player, 10, Design::CIMELIA_MELTING_TEN_MONEY); });
	answer("refineFrament", refine);
	answer("pickupOneCoinPool",
	       [](Player& player, int place) { return pickUpOne(player, player.cimeliaCoinPool, place); });
	answer("pickupAllCoinPool", [](Player& player) { return pickUpAll(player, player.cimeliaCoinPool); });
	answer("pickupOneMoneyPool",
	       [](Player& player, int place) { return pickUpOne(player, player.cimeliaMoneyPool, place); });
	answer("pickupAllMoneyPool", [](Player& player) { return pickUpAll(player, player.cimeliaMoneyPool); });
	answer("eatOneCimelia", devourChosen);
	answer("autoEatCoinPool", [](Player& player) { return devourAll(player, player.cimeliaCoinPool); });
	answer("autoEatCimelias", [](Player& player) { return devourAll(player, player.cimelias); });
	answer("Cimelia.buyShopItem", buy);
	answer("useCilima", putOn);
	answer("takeOffCilima", takeOff);
});

} // namespace

} // namespace practice
