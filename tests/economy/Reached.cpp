/*
 * Turns the state of a lord into a set of plain names, so that progress can be compared as text.
 * For reachedBy(), three helpers add to one set: people with their costumes and relations,
 * victories, and things. wishesOf() gathers candidates from the design and from the lord's heroes,
 * then strikes out what reachedBy() returns. The two meet only through the text of the names, so a
 * prefix such as "elite " must be spelt alike on both sides.
 */
#include "tests/economy/Reached.h"

#include "kq/dm/BeautyDM.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MorphShopDM.h"
#include "kq/dm/RankInfoDM.h"
#include "kq/dm/SeigeLevelDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/dm/WearDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Levels.h"
#include "kq/rules/Quality.h"
#include "practice/answers/Trials.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Stage.h"
#include "vtk/packed/Wear.h"

#include <algorithm>

namespace {

using Names = std::set<std::string>;

// Heroes and beauties count again when they reach the colour orange, and at their highest quality.
void addPerson(Names& names, const std::string& name, int em_heroQuality)
{
	names.insert(name);
	// The names add up: somebody who is orange keeps the plain name as well, so each step shows as
	// one new name.
	if (Utils::getMainQuality(em_heroQuality) == EMQuality::ORANGE) {
		names.insert("orange " + name);
	}
	// The highest quality is recognised by having itself as its successor.
	if (Utils::getHeroQualityNext(em_heroQuality) == em_heroQuality) {
		names.insert("perfect " + name);
	}
}

void addPeople(Names& names, const practice::Player& lord)
{
	const PubModel& design = lord.design();
	for (const packed::Hero& hero : lord.heroes) {
		// The list also holds heroes who haven't joined, so those who aren't owned are passed
		// over.
		if (const auto row = hero.owned ? design.getHero(hero.id) : nullptr) {
			addPerson(names, row->name, hero.em_heroQuality);
		}
	}
	for (const packed::Beauty& beauty : lord.beauty) {
		if (const auto row = beauty.called ? design.getBeauty(beauty.id) : nullptr) {
			addPerson(names, row->name, beauty.em_heroQuality);
		}
	}
	for (const packed::Id& costume : lord.heroFashions) {
		names.insert("costume " + design.getHeroFashionById(costume.id)->name);
	}
	for (const auto& hall : design.styles) {
		for (const auto& relation : hall->relations) {
			if (std::ranges::count(lord.hero_style, relation->id, &packed::Id::id) > 0) {
				names.insert("relation " + relation->name);
			}
		}
	}
}

void addVictories(Names& names, const practice::Player& lord)
{
	const PubModel& design = lord.design();
	for (const auto& chapter : design.copys) {
		// A stage on the list counts only with at least one star.
		const auto isWon = [](const auto& stages, const engine::Value& id) {
			return std::ranges::any_of(stages, [&](const packed::Stage& won) { return won.id == id && won.stars > 0; });
		};
		if (isWon(lord.pves, chapter->levels.lastNumber())) {
			names.insert("chapter " + chapter->name);
		}
		// Elite victories are looked up by the chapter's id, those of the campaign by the number
		// of the chapter's last level.
		if (isWon(lord.elitePves, chapter->id)) {
			names.insert("elite " + chapter->name);
		}
	}
	for (const auto& city : design.getAllSeigeLevels()) {
		// The lord's record has only a number of cities, so they count as taken in the order of
		// their ids: with 3, those with ids up to 3.
		if (city->id <= lord.gcldCityCount) {
			names.insert("city " + city->name);
		}
	}
	if (const auto band = design.getPvpRankInfoByRank(lord.topPvpRank)) {
		names.insert("title " + band->title);
	}
}

void addThings(Names& names, const practice::Player& lord)
{
	const PubModel& design = lord.design();
	// Only what he wears now is named, so a piece that he replaces drops out of the set again.
	for (const packed::Slot& piece : lord.usedEquips) {
		if (const auto row = design.getEquip(piece.id)) {
			names.insert(row->name);
		}
	}
	for (const packed::Wear& worn : lord.usedWears) {
		if (const auto row = design.getWear(worn.id)) {
			names.insert(row->name);
		}
	}
	for (const packed::Gem& gem : lord.gems) {
		// Several gems of one level give the same name and so count once.
		if (const auto row = design.getequipStone(gem.id); row && gem.count > 0) {
			names.insert("gem of level " + std::to_string(row->level));
		}
	}
	constexpr int levelsApart = 5;
	for (const packed::Cimelia& worn : lord.usedCimelias) {
		if (const auto row = design.getCimelia(worn.id)) {
			// The division rounds down to steps of five levels: level 12 gives 2 steps and
			// "treasure of level 10", level 4 gives none.
			const int steps = Utils::getCimeliaLevelByExp(worn.exp) / levelsApart;
			names.insert("treasure " + row->name);
			if (steps > 0) {
				names.insert("treasure of level " + std::to_string(levelsApart * steps));
			}
		}
	}
}

} // namespace

// Chapters, cities, titles, equipment, gems and treasures are never wishes, even though
// reachedBy() names them.
std::set<std::string> wishesOf(const practice::Player& lord)
{
	const PubModel& design = lord.design();
	Names wishes;
	for (const auto& chapter : design.copys) {
		wishes.insert("elite " + chapter->name);
	}
	for (const auto& offer : design.getAllMorphShopItems()) {
		// Costumes that ask for a higher VIP level than his are left out, as he can't work for
		// them yet.
		if (lord.vip >= offer->requires_[1]["value1"].toInt()) {
			wishes.insert("costume " + design.getHeroFashionById(itemOf(*offer->item).id)->name);
		}
	}
	for (const auto& hall : design.styles) {
		for (const auto& relation : hall->relations) {
			wishes.insert("relation " + relation->name);
		}
	}
	for (const packed::Hero& hero : lord.heroes) {
		// A hero becomes a wish with the first fragment. Once he has joined, addPerson() gives the
		// same plain name, and the loop below removes the wish.
		if (const auto row = hero.fragments > 0 ? design.getHero(hero.id) : nullptr) {
			wishes.insert(row->name);
		}
	}
	// Most reached names were never wishes, and erasing those changes nothing.
	for (const std::string& name : reachedBy(lord)) {
		wishes.erase(name);
	}
	return wishes;
}

std::set<std::string> reachedBy(const practice::Player& lord)
{
	Names names;
	addPeople(names, lord);
	addVictories(names, lord);
	addThings(names, lord);
	return names;
}
