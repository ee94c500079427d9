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
#include <set>

namespace {

double qualityRatio(const LevelHeroDM& hero)
{
	return PubHeroQuality::hero_propValue_em_quality_ratio(hero.qualityLevel);
}

std::vector<HeroPtr> partnersOf(const LineUp::Place& place)
{
	std::vector<HeroPtr> partners;
	std::ranges::copy_if(place.partners, std::back_inserter(partners),
	                     [](const HeroPtr& hero) { return hero != nullptr; });
	return partners;
}

bool isActive(const RelationsDM& relation, const LineUp& team)
{
	if (relation.country.number() != 0) {
		return std::ranges::any_of(team.heroes(),
		                           [&](const HeroPtr& hero) { return relation.country == hero->country(); });
	}
	return std::ranges::all_of(relation.creature_ids.items(),
	                           [&](const engine::Value& id) { return team.contains(static_cast<int>(id.integer())); });
}

// What a combination compares.
int trait(const LevelHeroDM& hero, int em_heroGroup)
{
	switch (em_heroGroup) {
	case EMHeroGroup::SAME_QUALITY: return hero.qualityLevel;
	case EMHeroGroup::SAME_COUNTRY: return hero.country();
	case EMHeroGroup::SAME_BUFF: return hero.getHeroBuffType();
	case EMHeroGroup::SAME_TYPE: return static_cast<int>(hero.heroDM->em_creaturetype.integer());
	default: return hero.level;
	}
}

} // namespace

std::vector<HeroPtr> LineUp::heroes() const
{
	std::vector<HeroPtr> all;
	for (const Place& place : places) {
		if (place.main) {
			all.push_back(place.main);
		}
		std::ranges::copy(partnersOf(place), std::back_inserter(all));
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
		share += PubDesignGlobal::one_affilicate_hero_add_properties_ratio(partner->level, qualityRatio(*partner));
	}
	return place.main->getHeroFightValue() * (1 + share);
}

double LineUp::fightValue() const
{
	double sum = 0;
	for (const Place& place : places) {
		sum += fightValue(place);
	}
	return sum;
}

std::vector<std::shared_ptr<RelationsDM>> Utils::getHeroActiveRelations(const LevelHeroDM& hero, const LineUp& team)
{
	std::vector<std::shared_ptr<RelationsDM>> active;
	for (const auto& relation : PubModel::getInstance().getAllRelations()) {
		const bool isOfHero = std::ranges::count(relation->creature_ids.items(), engine::Value(hero.id)) > 0;
		if (isOfHero && isActive(*relation, team)) {
			active.push_back(relation);
		}
	}
	return active;
}

std::map<int, double> Utils::getAllActiveHeroRelationsValue(const LineUp& team)
{
	std::set<std::shared_ptr<RelationsDM>> active;
	for (const HeroPtr& hero : team.heroes()) {
		const auto ofHero = getHeroActiveRelations(*hero, team);
		active.insert(ofHero.begin(), ofHero.end());
	}
	std::map<int, double> sums;
	for (const auto& relation : active) {
		sums[static_cast<int>(relation->em_propType.integer())] += relation->value.number();
	}
	return sums;
}

std::vector<double> Utils::getHeroGroupByIndex(const LineUp::Place& place)
{
	const std::vector<HeroPtr> partners = partnersOf(place);
	std::vector<double> bonuses;
	for (const auto& row : PubModel::getInstance().getAllGroups()) {
		const int group = static_cast<int>(row->em_group.integer());
		const bool holds =
		    place.main && !partners.empty() && std::ranges::all_of(partners, [&](const HeroPtr& partner) {
			    return trait(*partner, group) == trait(*place.main, group);
		    });
		bonuses.push_back(holds ? PubHeroGroup::rate(group, row->value.number(), place.main->level,
		                                             qualityRatio(*place.main), static_cast<double>(partners.size()))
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
				sums[static_cast<int>(row->em_propType.integer())] += bonuses[i];
			}
		}
	}
	return sums;
}
