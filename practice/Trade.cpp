#include "practice/Trade.h"

#include "engine/Log.h"
#include "kq/dm/RoleLevelExpDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>
#include <iterator>

namespace practice {

namespace {

template <class Thing>
Thing& withId(Numbered<Thing>& things, int id)
{
	const auto found = std::ranges::find(things, id, &Thing::id);
	if (found != things.end()) {
		return *found;
	}
	things.add({.id = id});
	return *std::prev(things.end());
}

// Into the first empty place, or behind all others while there may be more.
template <class Thing>
bool keep(Numbered<Thing>& things, const Thing& thing, int most)
{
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

int shortageOf(int em_properties)
{
	switch (em_properties) {
	case EMProperties::COIN: return EMError::NOT_ENOUGH_COIN;
	case EMProperties::MONEY: return EMError::NOT_ENOUGH_MONEY;
	case EMProperties::LIFE: return EMError::NOT_ENOUGH_LIFE;
	case EMProperties::ENERGY: return EMError::NOT_ENOUGH_ENERGY;
	case EMProperties::SOUL_F: return EMError::NOT_ENOUGH_SOUL;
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

int Trade::pay(const Item& cost)
{
	int* const has = count(cost);
	if (!has || *has < cost.count) {
		return shortageOf(cost.em_properties);
	}
	*has -= cost.count;
	if (cost.em_properties == EMProperties::PROP && *has == 0) {
		*placeFor(cost) = {};
	}
	return EMError::SUCCESS;
}

int Trade::get(const Item& gain)
{
	if (int* const has = count(gain)) {
		*has += gain.count;
		rise();
		return EMError::SUCCESS;
	}
	return getThing(gain) ? EMError::SUCCESS : EMError::PACK_FULL;
}

// The number that tells how many of these there are; none where each is a thing of its own.
int* Trade::count(const Item& item)
{
	switch (item.em_properties) {
	case EMProperties::COIN: return &player.coin;
	case EMProperties::MONEY: return &player.money;
	case EMProperties::LIFE: return &player.life.amount;
	case EMProperties::ENERGY: return &player.energy.amount;
	case EMProperties::EXP: return &player.exp;
	case EMProperties::SOUL_F: return &player.soulF;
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
		Item* const place = placeFor(item);
		return place ? &place->count : nullptr;
	}
	default: return nullptr;
	}
}

// Props of one kind lie together. None when the bag is full.
Item* Trade::placeFor(const Item& item)
{
	Item* empty = nullptr;
	for (Item& place : player.items) {
		if (item.em_properties == EMProperties::PROP && place.em_properties == EMProperties::PROP &&
		    place.id == item.id) {
			return &place;
		}
		empty = !empty && place.em_properties == 0 ? &place : empty;
	}
	if (empty) {
		*empty = {.em_properties = item.em_properties, .id = item.id};
	}
	return empty;
}

bool Trade::getThing(const Item& gain)
{
	switch (gain.em_properties) {
	case EMProperties::PROP: return false; // no place for it
	case EMProperties::EQUIP:
	case EMProperties::HERO_RING: {
		Item* const place = placeFor(gain);
		if (place) {
			*place = gain;
		}
		return place;
	}
	case EMProperties::HERO: {
		packed::Hero& hero = withId(player.heroes, gain.id);
		// A second one is as good as some fragments.
		hero.fragments += hero.owned ? PubDesign::RECRUIT_HERO_Fragment : 0;
		hero.em_heroQuality = hero.owned ? hero.em_heroQuality : gain.quality;
		hero.owned = 1;
		return true;
	}
	case EMProperties::BEAUTY: withId(player.beauty, gain.id).called = 1; return true;
	case EMProperties::CIMELIA: return keep(player.cimelias, {gain.id}, player.cimeliaPackNum);
	case EMProperties::WEAR: {
		const auto row = design.getWear(gain.id);
		return row && keep(player.wears, freshWear(*row), PubDesign::MAX_WEAR_PACKAGE_NUM);
	}
	case EMProperties::HERO_FASHION:
		if (std::ranges::find(player.heroFashions, gain.id) == player.heroFashions.end()) {
			player.heroFashions.add(gain.id);
		}
		return true;
	default:
		engine::log("the practice server keeps nothing of kind " + std::to_string(gain.em_properties));
		return true;
	}
}

// Experience raises the level, and each level brings some life.
void Trade::rise()
{
	while (player.level < design.ROLE_MAX_LEVEL && player.exp >= expAtLevel(player.level + 1, design)) {
		++player.level;
		player.life.amount += PubDesign::USER_LIFE_ADD_LEVEL_UP;
	}
}

int expAtLevel(int level, const PubModel& design)
{
	double exp = 0;
	for (int reached = 2; reached <= level; ++reached) {
		exp += design.getRoleLevelExpByLevel(reached)->exp.number();
	}
	return static_cast<int>(exp);
}

} // namespace practice
