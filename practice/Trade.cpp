/*
 * Moves items into and out of a player's record. Both pay() and get() first ask count() for the
 * number that stands for the item, and change it in place. What has no such number, or finds no
 * slot, goes on to add(), which stores single things and turns some duplicates into other items by
 * calling get() again. After a counted gain, raiseLevel() and completeHero() draw the
 * consequences, and the latter may call get() as well.
 */
#include "practice/Trade.h"

#include "engine/Log.h"
#include "engine/NearestInt.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Heroes.h"
#include "practice/Levels.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubQuality.h"

#include <algorithm>
#include <iterator>

namespace practice {

namespace {

// The record with this id, a new one if there is none.
template <class Thing>
Thing& withId(Numbered<Thing>& things, int id)
{
	const auto found = std::ranges::find(things, id, &Thing::id);
	if (found != things.end()) {
		return *found;
	}
	things.add({.id = id});
	// Relies on add() putting the new record last.
	return *std::prev(things.end());
}

// Uses the first empty place, or a new one if the collection may still grow.
template <class Thing>
bool store(Numbered<Thing>& things, const Thing& thing, int most)
{
	// An id of 0 marks a place that was cleared, so these are filled before the collection grows
	// towards its limit.
	const auto empty = std::ranges::find(things, 0, &Thing::id);
	if (empty != things.end()) {
		*empty = thing;
	} else if (things.size() < most) {
		things.add(thing);
	} else {
		return false;
	}
	return true;
}

// Kinds without an error of their own, props among them, are reported as missing props.
int shortageOf(int em_properties)
{
	switch (em_properties) {
	case EMProperties::COIN: return EMError::NOT_ENOUGH_COIN;
	case EMProperties::MONEY: return EMError::NOT_ENOUGH_MONEY;
	case EMProperties::LIFE: return EMError::NOT_ENOUGH_LIFE;
	case EMProperties::ENERGY: return EMError::NOT_ENOUGH_ENERGY;
	case EMProperties::SOUL_F: return EMError::NOT_ENOUGH_SOUL;
	case EMProperties::GUILD_CONTRIBUTION: return EMError::NOT_ENOUGH_GUILD_CONTRIBUTION;
	case EMProperties::HERO_SOUL: return EMError::NOT_ENOUGH_HERO_SOUL;
	case EMProperties::CIMELIA_FRAGMENT: return EMError::NOT_ENOUGH_CIMELIA_FRAGMENT;
	case EMProperties::PVP_POINT: return EMError::NOT_ENOUGH_PVP_POINT;
	case EMProperties::STYLE_SOUL: return EMError::NOT_ENOUGH_STYLE_SOUL;
	case EMProperties::STYLE_TICKET: return EMError::NOT_ENOUGH_STYLE_TICKET;
	case EMProperties::HERO_FRAGMENT: return EMError::NOT_ENOUGH_HERO_FRAGMENT;
	case EMProperties::BEAUTY_FRAGMENT: return EMError::NOT_ENOUGH_BEAUTY_FRAGMENT;
	case EMProperties::EQUIP_GEM: return EMError::GEM_NOT_ENOUGH;
	default: return EMError::NOT_ENOUGH_PROP;
	}
}

} // namespace

// The kind of creature decides which prop it is. Heroes of the same kind share a bag slot, because
// slotFor() compares only the id of the prop and doesn't keep the hero.
packed::Item propsFor(const HeroDM& hero)
{
	return {.em_properties = EMProperties::PROP,
	        .id = static_cast<int>(PubCreatureType::break_prop_id(hero.em_creaturetype)),
	        .count = Utils::hero2Prop(hero),
	        .hero = hero.id};
}

int Trade::pay(const packed::Item& cost)
{
	int* const has = count(cost);
	if (!has || *has < cost.count) {
		return shortageOf(cost.em_properties);
	}
	*has -= cost.count;
	// A used up prop gives its slot back. With 3 props and a cost of 3 the count becomes 0,
	// slotFor() finds the same slot by its id, and clearing it makes it empty for other items.
	if (cost.em_properties == EMProperties::PROP && *has == 0) {
		*slotFor(cost) = {};
	}
	return EMError::SUCCESS;
}

int Trade::get(const packed::Item& gain)
{
	if (int* const has = count(gain)) {
		// Checked before anything is added, so a refused gain leaves the count as it was.
		if (gain.em_properties == EMProperties::STYLE_HERO &&
		    *has + gain.count > PubDesign::HERO_STYLE_PACKEGE_ONE_HERO_MAX_COUNT) {
			return EMError::PACK_FULL;
		}
		engine::increase(*has, gain.count);
		// The total only grows here, while pay() lowers just the contribution that can be spent.
		if (gain.em_properties == EMProperties::GUILD_CONTRIBUTION) {
			engine::increase(player.membership.totalContribution, gain.count);
		}
		// From here on the counter must not be used: a new level resizes the bag, which may move
		// the slot that it lies in.
		raiseLevel();
		completeHero(gain);
		return EMError::SUCCESS;
	}
	// Props get here only if slotFor() found no room. A false from add() is reported as a full
	// pack, whatever its reason.
	return add(gain) ? EMError::SUCCESS : EMError::PACK_FULL;
}

// The member that counts this item; nullptr for items that are stored one by one.
int* Trade::count(const packed::Item& item)
{
	// This is more than a lookup: an id that the player doesn't have yet gets a new record, and a
	// new prop takes an empty slot, so that there is a number to point to.
	switch (item.em_properties) {
	case EMProperties::COIN: return &player.coin;
	case EMProperties::MONEY: return &player.money;
	case EMProperties::LIFE: return &player.life.amount;
	case EMProperties::ENERGY: return &player.energy.amount;
	case EMProperties::EXP: return &player.exp;
	case EMProperties::SOUL_F: return &player.soulF;
	case EMProperties::GUILD_CONTRIBUTION: return &player.membership.contribution;
	case EMProperties::HERO_SOUL: return &player.heroSoul;
	case EMProperties::CIMELIA_FRAGMENT: return &player.cimeliaFragment;
	case EMProperties::PVP_POINT: return &player.pvpPoint;
	case EMProperties::STYLE_SOUL: return &player.styleSoul;
	case EMProperties::STYLE_TICKET: return &player.styleTicket.amount;
	case EMProperties::HERO_FRAGMENT: return &withId(player.heroes, item.id).fragments;
	case EMProperties::BEAUTY_FRAGMENT: return &withId(player.beauty, item.id).fragments;
	case EMProperties::EQUIP_GEM: return &withId(player.gems, item.id).count;
	case EMProperties::STYLE_HERO: return &withId(player.hero_stylePackage, item.id).count;
	case EMProperties::PROP: {
		packed::Slot* const slot = slotFor(item);
		return slot ? &slot->count : nullptr;
	}
	default: return nullptr;
	}
}

// The bag slot that holds the same prop, or else an empty one. nullptr if the bag is full.
packed::Slot* Trade::slotFor(const packed::Item& item)
{
	packed::Slot* empty = nullptr;
	for (packed::Slot& slot : player.items) {
		// Only props are stacked. Equipment and rings take a slot each, even if their ids are
		// equal.
		if (item.em_properties == EMProperties::PROP && slot.em_properties == EMProperties::PROP &&
		    slot.id == item.id) {
			return &slot;
		}
		// Remembers the first empty slot but goes on, since the same prop may lie further back.
		// With prop 7, an empty slot and prop 9, a search for prop 9 returns the third slot.
		empty = !empty && slot.em_properties == 0 ? &slot : empty;
	}
	if (empty) {
		*empty = {{.em_properties = item.em_properties, .id = item.id}};
	}
	return empty;
}

bool Trade::add(const packed::Item& gain)
{
	switch (gain.em_properties) {
	case EMProperties::PROP: return false; // The bag is full.
	case EMProperties::EQUIP:
	case EMProperties::HERO_RING: {
		packed::Slot* const slot = slotFor(gain);
		if (slot) {
			*slot = {gain.em_properties == EMProperties::EQUIP ? newEquip(gain.id, design) : gain};
		}
		return slot;
	}
	case EMProperties::HERO: {
		packed::Hero& hero = withId(player.heroes, gain.id);
		const auto row = design.getHero(gain.id);
		if (hero.owned && row) {
			// get() returns zero on success, so the negation gives true. If the bag has no room
			// for the props, the hero is refused.
			return !get(propsFor(*row));
		}
		// A quality in the gain goes before that of the design table. A gain of 0 with a row of 3
		// gives 3, and without a row it stays 0.
		hero.em_heroQuality = gain.quality > 0 || !row ? gain.quality : row->info->quality;
		hero.owned = 1;
		return true;
	}
	case EMProperties::BEAUTY: withId(player.beauty, gain.id).called = 1; return true;
	case EMProperties::CIMELIA: return store(player.cimelias, {gain.id, gain.exp}, player.cimeliaPackNum);
	case EMProperties::WEAR: {
		// Better ones have more extra properties.
		const auto row = design.getWear(gain.id);
		return row && store(player.wears, newWear(*row, row->quality + 1, dice), PubDesign::MAX_WEAR_PACKAGE_NUM);
	}
	case EMProperties::HERO_FASHION: {
		if (std::ranges::count(player.heroFashions, gain.id, &packed::Id::id) == 0) {
			player.heroFashions.add({gain.id});
			return true;
		}
		const auto row = design.getHeroFashionById(gain.id);
		// A fashion that the player has already is broken down, and its parts go through get() one
		// after another until one is refused. Without a row there are no parts, and it counts as
		// received.
		return !row || std::ranges::all_of(goodsOf(row->break_down),
		                                   [this](const packed::Item& part) { return get(part) == EMError::SUCCESS; });
	}
	default:
		engine::log("the practice server can't store items of kind " + std::to_string(gain.em_properties));
		// Counts as received, so an unknown kind doesn't stop the trade it belongs to.
		return true;
	}
}

// Enough fragments become the hero, and as many again what he becomes whenever he is recruited once more.
void Trade::completeHero(const packed::Item& fragments)
{
	const auto row = fragments.em_properties == EMProperties::HERO_FRAGMENT ? design.getHero(fragments.id) : nullptr;
	if (!row) {
		return;
	}
	packed::Hero& hero = withId(player.heroes, fragments.id);
	const int quality = row->info->quality;
	// The formula has no number for white heroes.
	const int needed = std::max(1, static_cast<int>(PubQuality::compose_fragment_cost(quality)));
	if (!hero.owned && hero.fragments >= needed) {
		hero.fragments -= needed;
		hero.em_heroQuality = quality;
		hero.owned = 1;
	}
	// Ends because needed is at least 1. If 10 are needed, 25 fragments of a new hero make him
	// with the first 10, become props with the next 10 and leave 5. With a full bag the fragments
	// stay, and the next gain of his fragments tries again. The call of get() adds props and no
	// heroes, so the reference to the hero stays good.
	while (hero.fragments >= needed && get(propsFor(*row)) == EMError::SUCCESS) {
		hero.fragments -= needed;
	}
}

// Each new level also brings some stamina and another place in the bag.
void Trade::raiseLevel()
{
	// Experience is compared with the total for the next level and never deducted, so one large
	// gain can bring several levels.
	while (player.level < design.ROLE_MAX_LEVEL && player.exp >= lordExpAtLevel(player.level + 1, design)) {
		++player.level;
		engine::increase(player.life.amount, PubDesign::USER_LIFE_ADD_LEVEL_UP);
		player.itemPackNum = std::min(player.itemPackNum + 1, PubDesign::MAX_ITEM_PACK_NUM);
		player.items.resize(player.itemPackNum);
	}
}

} // namespace practice
