/*
 * Answers what the player has collected in the hero temple and what it adds to the lord. Two
 * columns are at the centre: hero_stylePackage, the heroes with their copies, and hero_style, the
 * ids of the awakened relations. A relation is awake if its id is in that set, and can be awakened
 * if the package holds a copy of each of its heroes; the sorting combines both tests. The
 * functions in Utils get the ids or heroes as arguments, so they don't depend on the current
 * player.
 */
#include "kq/interact/player/PlayerStyles.h"

#include "kq/dm/CountHeroStyleDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroStyleDM.h"
#include "kq/dm/HeroStyleQualityDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/StyleLevel.h"

#include <algorithm>

using engine::Value;

namespace {

using Package = std::map<int, CountHeroStyleDM>;

// Heroes without a design row are left out.
Package decodePackage(const User& user)
{
	Package package;
	for (const auto& record : unpack<packed::StyleHero>(user.hero_stylePackage)) {
		if (const auto row = PubModel::getInstance().getHero(record.id)) {
			package[record.id] = {row, record.count, record.number};
		}
	}
	return package;
}

bool contains(const std::set<int>& awakened, const StyleRelationDM& relation)
{
	return awakened.contains(relation.id);
}

} // namespace

PlayerStyles::PlayerStyles() : package({&User::hero_stylePackage}, decodePackage) {}

packed::Entry<packed::StyleLevel> PlayerStyles::getStyleLevelInfoById(int styleId) const
{
	return unpackAt<packed::StyleLevel>(record().hero_styleLevel, styleId);
}

const Package& PlayerStyles::getHeroStylePackage() const
{
	return package.of(record());
}

std::set<int> PlayerStyles::getHeroStyle() const
{
	return unpackIds<packed::Id>(record().hero_style);
}

std::optional<CountHeroStyleDM> PlayerStyles::getCountStyleHeroDMById(int heroId) const
{
	const auto found = getHeroStylePackage().find(heroId);
	// The result may have a count of 0, so a caller who needs a copy of the hero has to look at
	// count as well.
	return found == getHeroStylePackage().end() ? std::nullopt : std::optional(found->second);
}

bool PlayerStyles::isRelationAwake(const StyleRelationDM& relation) const
{
	return contains(getHeroStyle(), relation);
}

int PlayerStyles::getRelationAwakeById(const StyleDM& style) const
{
	return static_cast<int>(
	    std::ranges::count_if(style.relations, [this](const auto& relation) { return isRelationAwake(*relation); }));
}

bool PlayerStyles::checkCanAwake(const StyleRelationDM& relation) const
{
	// A melted hero stays in the package with a count of 0, so finding him is not enough. A
	// relation without ids passes the test.
	return std::ranges::all_of(relation.creature_ids.items(), [this](const Value& id) {
		const auto hero = getCountStyleHeroDMById(id.toInt());
		return hero && hero->count > 0;
	});
}

Rows<StyleRelationDM> PlayerStyles::getSortedRelationDMs(const Rows<StyleRelationDM>& relations) const
{
	std::vector<Found<StyleRelationDM>> sorted(relations.begin(), relations.end());
	// Ranks of 2, 1, 0 and 0 put the third relation first, then the fourth, the second and the
	// first. The sort is stable, so the given order holds within a rank.
	std::ranges::stable_sort(sorted, {}, [this](const auto& relation) {
		return isRelationAwake(*relation) ? 2 : checkCanAwake(*relation) ? 0 : 1;
	});
	auto rows = Rows<StyleRelationDM>::none(sorted.size());
	for (auto& relation : sorted) {
		rows.append(std::move(relation));
	}
	return rows;
}

std::map<int, double> Utils::getRelationAddById(const StyleDM& style, const std::set<int>& awakened)
{
	std::map<int, double> sums;
	// Each kind starts at 0, so that it appears in the result even if no awakened relation adds to
	// it.
	for (const Value& em_propType : style.em_propTypes.items()) {
		sums[em_propType.toInt()] = 0;
	}
	for (const auto& relation : style.relations) {
		if (relation->properties.size() > 0 && contains(awakened, *relation)) {
			// Only the first bonus counts.
			const PropertiesDM& bonus = *relation->properties.first();
			// Kinds that the hall doesn't list are passed over. If it lists 1 and 2, awakened
			// bonuses of 5 and 7 for kind 1 and of 9 for kind 3 give 12 for kind 1 and 0 for kind
			// 2.
			if (const auto sum = sums.find(bonus.em_propType); sum != sums.end()) {
				sum->second += bonus.value;
			}
		}
	}
	return sums;
}

PropertiesDM Utils::canHeroStyleQualityUp(const HeroStyleDM& group, int quality, const std::vector<HeroPtr>& heroes)
{
	const auto tier = group.qualities[quality];
	if (!tier || tier->properties.size() == 0) {
		return PropertiesDM();
	}
	// The bonus is copied because its value may change below, while the design row has to stay as
	// it is.
	PropertiesDM bonus = *tier->properties.first();
	if (quality == EMHeroQuality::GREEN) {
		const auto members = group.creature_ids.items();
		const auto present = std::ranges::count_if(members, [&](const Value& id) {
			return std::ranges::any_of(heroes, [&](const HeroPtr& hero) { return id == hero->id; });
		});
		// With 2 of 4 heroes present, a bonus of 10 becomes 5. The group's ids are counted and not
		// the entries of heroes, so a hero who appears there twice counts once.
		bonus.value = present * bonus.value / static_cast<double>(members.size());
	}
	return bonus;
}
