/*
 * Puts the owned heroes of the highest quality into the open team slots, then spends on them. The
 * ranked list best drives it all: its order decides the slots, its members decide which pills can
 * go, and the upgrades follow the same order. Slots are cleared before they are filled, so that a
 * hero can change places.
 */
#include "tests/economy/Life.h"

#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Quality.h"
#include "kq/vo/LineUp.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/HeroId.h"
#include "vtk/pub/PubCreatureType.h"

#include <algorithm>

namespace {

// The places of the team, the main heroes first. Partners have a number in their slot, too.
std::vector<TeamSlot> openSlots(int level)
{
	std::vector<TeamSlot> slots;
	for (int partner = 0; partner <= 3; ++partner) {
		for (int place = 1; place <= 3; ++place) {
			// The partner loop is the outer one, so all main places (partner 0) come before the
			// first partners.
			if (const TeamSlot slot{place, partner}; level >= slot.requiredLevel()) {
				slots.push_back(slot);
			}
		}
	}
	return slots;
}

int qualityOf(const Life& life, const packed::Hero& hero)
{
	return life.design().getHero(hero.id)->info->quality;
}

// Gives away the pills of a kind that none of these heroes needs.
void exchangePills(Life& life, const std::vector<int>& heroes)
{
	constexpr int kinds = 6;
	for (int pill = EMProp::HERO_BREAK_JIN_ZHAN_PHYSICS; pill < EMProp::HERO_BREAK_JIN_ZHAN_PHYSICS + kinds; ++pill) {
		const auto needsIt = [&](int index) {
			const packed::Hero& hero = *life.lord().heroes[index];
			const int type = life.design().getHero(hero.id)->em_creaturetype;
			// A hero needs the pill only if it fits his type and he can still rise: at the top,
			// the next quality equals the present one.
			return PubCreatureType::break_prop_id(type) == pill &&
			       Utils::getHeroQualityNext(hero.em_heroQuality) != hero.em_heroQuality;
		};
		if (std::ranges::none_of(heroes, needsIt)) {
			life.exchange({.em_properties = EMProperties::PROP, .id = pill});
		}
	}
}

// The best heroes fight.
const DailyHabit habit("heroes", [](Life& life) {
	practice::Player& lord = life.lord();
	std::vector<int> best;
	for (int index = 1; index <= lord.heroes.size(); ++index) {
		if (lord.heroes[index]->owned) {
			best.push_back(index);
		}
	}
	// The stable sort keeps heroes of equal quality in index order, so ties don't reshuffle the
	// team each time.
	std::ranges::stable_sort(best, std::greater(), [&](int index) { return qualityOf(life, *lord.heroes[index]); });
	const std::vector<TeamSlot> slots = openSlots(lord.level);
	best.resize(std::min(best.size(), slots.size()));
	const auto inSlot = [&](const TeamSlot& slot) {
		// Partners lie in one row, three to a main place: place 2 with partner 3 is number 3 * 1 +
		// 3 = 6.
		return slot.partner == 0 ? lord.usedHeroes[slot.place]->id
		                         : lord.affiliateHeros[3 * (slot.place - 1) + slot.partner]->id;
	};
	// An index of 0 empties the slot. Main places are told the hero's index, partner places his
	// id.
	const auto put = [&](const TeamSlot& slot, int index) {
		return slot.partner == 0 ? life.does("updateUsedHero", {slot.place, index})
		                         : life.does("handleAffiliateHeros",
		                                     {slot.place, slot.partner, index == 0 ? 0 : lord.heroes[index]->id});
	};
	const auto idIn = [&](std::size_t place) { return place < best.size() ? lord.heroes[best[place]]->id : 0; };
	// A hero can't stand in two places, so those who move leave first.
	for (std::size_t place = 0; place < slots.size(); ++place) {
		if (inSlot(slots[place]) != 0 && inSlot(slots[place]) != idIn(place)) {
			put(slots[place], 0);
		}
	}
	for (std::size_t place = 0; place < best.size(); ++place) {
		if (inSlot(slots[place]) != idIn(place)) {
			put(slots[place], best[place]);
		}
	}
	exchangePills(life, best);
	for (const int index : best) {
		// The order sets the priority: souls first, then the two forms of qualityHeroMethodTwo.
		// The loop ends when all three fail in a row.
		while (life.does("upgradeHeroByHeroSoul", {true, index}) || life.does("qualityHeroMethodTwo", {index, false}) ||
		       life.does("qualityHeroMethodTwo", {index, true})) {
		}
	}
});

} // namespace
