/*
 * Works out which heroes stand where in a team, and what fighting together earns them. Slots count
 * places and partners from 1 and are turned into array indices here; the queries over the whole
 * team walk `teamSlots` or `places` in order, so their results keep the order of the places. Fight
 * values are built per place from the main hero and the shares of his partners, then summed. The
 * functions in `Utils` find bonuses in two ways: relations look at the whole team, combinations
 * only at the heroes of one place. Without a main hero, a place has no value and no combination.
 */
#include "kq/vo/LineUp.h"

#include "kq/dm/GroupsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/RelationsDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMHeroGroup.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroGroup.h"
#include "vtk/pub/PubHeroQuality.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

double qualityRatio(const LevelHeroDM& hero)
{
	return PubHeroQuality::hero_propValue_em_quality_ratio(hero.qualityLevel);
}

// Leaves out the empty slots, so callers can dereference each result and use the size as the
// number of partners present.
std::vector<HeroPtr> partnersOf(const LineUp::Place& place)
{
	std::vector<HeroPtr> partners;
	std::ranges::copy_if(place.partners, std::back_inserter(partners),
	                     [](const HeroPtr& hero) { return hero != nullptr; });
	return partners;
}

// How much a partner raises the fight value of his main hero.
double partnerShare(const LevelHeroDM& partner)
{
	return PubDesignGlobal::one_affilicate_hero_add_properties_ratio(partner.level, qualityRatio(partner));
}

// What a combination compares.
int trait(const LevelHeroDM& hero, int em_heroGroup)
{
	switch (em_heroGroup) {
	case EMHeroGroup::SAME_QUALITY: return hero.qualityLevel;
	case EMHeroGroup::SAME_COUNTRY: return hero.country();
	case EMHeroGroup::SAME_BUFF: return hero.getHeroBuffType();
	case EMHeroGroup::SAME_TYPE: return hero.heroDM->em_creaturetype;
	// Any other kind of group compares the levels of the heroes.
	default: return hero.level;
	}
}

} // namespace

int TeamSlot::requiredLevel() const
{
	using Design = PubDesignGlobal;
	constexpr std::array mainHeroes{Design::FORMATION_LEVEL_REQUIRE_1, Design::FORMATION_LEVEL_REQUIRE_2,
	                                Design::FORMATION_LEVEL_REQUIRE_3};
	constexpr std::array partners{Design::FIRST_AFFILIATE_HERO_OPEN_LEVEL, Design::SECOND_AFFILIATE_HERO_OPEN_LEVEL,
	                              Design::THIRD_AFFILIATE_HERO_OPEN_LEVEL};
	// The thresholds of partners depend only on the partner's number, so {1, 2} and {3, 2} open at
	// the same level. A place or partner outside 1 to 3 makes `at` throw, except partner 0, which
	// selects the main hero.
	return static_cast<int>(partner == 0 ? mainHeroes.at(place - 1) : partners.at(partner - 1));
}

const HeroPtr& LineUp::at(const TeamSlot& slot) const
{
	const Place& place = places.at(slot.place - 1);
	return slot.partner == 0 ? place.main : place.partners.at(slot.partner - 1);
}

HeroPtr& LineUp::partner(int number)
{
	constexpr int ofPlace = 3;
	// Reverses TeamSlot::partnerNumber(): number 5 gives 4 / 3 = 1 and 4 % 3 = 1, the second
	// partner of the second place. Numbers below 1 or above 9 make `at` throw.
	return places.at((number - 1) / ofPlace).partners.at((number - 1) % ofPlace);
}

std::vector<TeamSlot> LineUp::slotsOf(int heroId) const
{
	std::vector<TeamSlot> slots;
	std::ranges::copy_if(teamSlots, std::back_inserter(slots),
	                     [&](const TeamSlot& slot) { return at(slot) && at(slot)->id == heroId; });
	return slots;
}

std::optional<TeamSlot> LineUp::freeSlot(int place, int lordLevel) const
{
	// Relies on `teamSlots` listing the main hero of a place before its partners. While the main
	// slot is empty, no partner slot qualifies, so a main slot that isn't open yet blocks the
	// whole place.
	const auto* const free = std::ranges::find_if(teamSlots, [&](const TeamSlot& slot) {
		const bool isNeeded = slot.partner == 0 || at({place});
		return slot.place == place && isNeeded && !at(slot) && slot.requiredLevel() <= lordLevel;
	});
	return free == teamSlots.end() ? std::nullopt : std::optional(*free);
}

std::vector<HeroPtr> LineUp::heroes() const
{
	std::vector<HeroPtr> all;
	for (const TeamSlot& slot : teamSlots) {
		if (const HeroPtr& hero = at(slot)) {
			all.push_back(hero);
		}
	}
	return all;
}

std::vector<HeroPtr> LineUp::mainHeroes() const
{
	std::vector<HeroPtr> all;
	for (const Place& place : places) {
		if (place.main) {
			all.push_back(place.main);
		}
	}
	return all;
}

bool LineUp::contains(int heroId) const
{
	return std::ranges::any_of(heroes(), [heroId](const HeroPtr& hero) { return hero->id == heroId; });
}

double LineUp::fightValue(const Place& place)
{
	if (!place.main) {
		return 0;
	}
	double share = 0;
	for (const HeroPtr& partner : partnersOf(place)) {
		share += partnerShare(*partner);
	}
	// The shares are added, not multiplied: a main hero worth 1000 with partners of 0.1 and 0.2
	// gives 1300.
	return place.main->getHeroFightValue() * (1 + share);
}

double LineUp::shownValue(const Place& place)
{
	// Rounds down only once, after both parts are added.
	return place.main ? std::floor(fightValue(place) + place.main->getHeroBasicProValue()) : 0;
}

double LineUp::partnerBonus(const Place& place, const LevelHeroDM& partner)
{
	// The divisor is the place without partners, so the result doesn't depend on who else stands
	// there. With a share of 0.3, a fight value of 1000 and basic properties worth 200, it is 300
	// / 1200 = 0.25.
	return place.main ? partnerShare(partner) * place.main->getHeroFightValue() / shownValue({place.main, {}}) : 0;
}

double LineUp::fightValue() const
{
	double sum = 0;
	for (const Place& place : places) {
		sum += fightValue(place);
	}
	return sum;
}

std::vector<Found<RelationsDM>> Utils::getHeroRelations(const LevelHeroDM& hero)
{
	std::vector<Found<RelationsDM>> relations;
	for (const auto& relation : PubModel::getInstance().getAllRelations()) {
		if (std::ranges::count(relation->creature_ids.items(), engine::Value(hero.id)) > 0) {
			relations.push_back(relation);
		}
	}
	return relations;
}

bool Utils::isRelationActive(const RelationsDM& relation, const LineUp& team)
{
	// For a relation with a country, a single hero of that country anywhere in the team is enough.
	// Otherwise each listed hero has to be in the team, whether as main hero or partner.
	if (relation.country != 0) {
		return std::ranges::any_of(team.heroes(),
		                           [&](const HeroPtr& hero) { return relation.country == hero->country(); });
	}
	return std::ranges::all_of(relation.creature_ids.items(),
	                           [&](const engine::Value& id) { return team.contains(id.toInt()); });
}

std::vector<Found<RelationsDM>> Utils::getHeroActiveRelations(const LevelHeroDM& hero, const LineUp& team)
{
	std::vector<Found<RelationsDM>> relations = getHeroRelations(hero);
	std::erase_if(relations, [&team](const auto& relation) { return !isRelationActive(*relation, team); });
	return relations;
}

std::map<int, double> Utils::getAllActiveHeroRelationsValue(const LineUp& team)
{
	// A relation of two heroes in the team turns up once for each of them. The set keeps one, so
	// its value isn't added twice.
	std::set<Found<RelationsDM>> active;
	for (const HeroPtr& hero : team.heroes()) {
		const auto ofHero = getHeroActiveRelations(*hero, team);
		active.insert(ofHero.begin(), ofHero.end());
	}
	std::map<int, double> sums;
	for (const auto& relation : active) {
		sums[relation->em_propType] += relation->value;
	}
	return sums;
}

std::vector<double> Utils::getHeroGroupByIndex(const LineUp::Place& place)
{
	const std::vector<HeroPtr> partners = partnersOf(place);
	std::vector<double> bonuses;
	// Rows that don't hold still get a 0, so that a bonus keeps the position of its row.
	for (const auto& row : PubModel::getInstance().getAllGroups()) {
		const int group = row->em_group;
		// Without the check for partners, `all_of` would be true for a main hero who stands alone.
		const bool holds =
		    place.main && !partners.empty() && std::ranges::all_of(partners, [&](const HeroPtr& partner) {
			    return trait(*partner, group) == trait(*place.main, group);
		    });
		// The number of partners present enters the rate, so a combination can hold with one
		// partner as well as with three.
		bonuses.push_back(holds ? PubHeroGroup::rate(group, row->value, place.main->level, qualityRatio(*place.main),
		                                             static_cast<double>(partners.size()))
		                        : 0);
	}
	return bonuses;
}

std::map<int, double> Utils::getAllActiveHeroCombinationsValue(const LineUp& team)
{
	std::map<int, double> sums;
	for (const LineUp::Place& place : team.places) {
		const std::vector<double> bonuses = getHeroGroupByIndex(place);
		for (std::size_t i = 0; i < bonuses.size(); ++i) {
			if (bonuses[i] > 0) {
				const auto row = PubModel::getInstance().getAllGroups()[i + 1];
				sums[row->em_propType] += bonuses[i];
			}
		}
	}
	return sums;
}
