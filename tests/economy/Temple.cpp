/*
 * Plays the temple, where sets of hero cards awaken relations. From the hardest open hall
 * downwards it uses the cards he holds and then tries to fight for more, until one fight has
 * started. The shop comes last, so that its choice takes into account the relations awakened on
 * the way.
 */
#include "tests/economy/Life.h"

#include "kq/dm/CopyDM.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/StyleLevel.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using engine::Value;

namespace {

bool isAwake(const practice::Player& lord, int relation)
{
	return std::ranges::count(lord.hero_style, relation, &packed::Id::id) > 0;
}

int cardsOf(const practice::Player& lord, int hero)
{
	const auto held = std::ranges::find(lord.hero_stylePackage, hero, &packed::StyleHero::id);
	return held == lord.hero_stylePackage.end() ? 0 : held->count;
}

// Awakens the relations that are complete, and melts the cards of those that have been awakened.
void useCards(Life& life, const StyleDM& hall)
{
	practice::Player& lord = life.lord();
	for (const auto& relation : hall.relations) {
		const auto heroes = relation->creature_ids.items();
		const auto isHeld = [&lord](const Value& hero) { return cardsOf(lord, hero.toInt()) > 0; };
		// One card of each hero in the relation is enough to awaken it.
		if (!isAwake(lord, relation->id) && std::ranges::all_of(heroes, isHeld)) {
			life.does("activeHeroStylePartner", {relation->id});
		}
		// The condition is read after the step above, so cards left over from a relation awakened
		// just now are melted at once.
		for (int place = 1; isAwake(lord, relation->id) && place <= lord.hero_stylePackage.size(); ++place) {
			const packed::StyleHero& held = *lord.hero_stylePackage[place];
			// The slot is held by reference, so its count is read again after each melting.
			while (held.count > 0 && std::ranges::count(heroes, Value(held.id)) > 0 &&
			       life.does("meltingStyleHero", {place})) {
			}
		}
	}
}

// Looks for an opponent whom he hasn't beaten for good, and whom he dares to fight. Returns false if there is none.
bool fight(Life& life, const StyleDM& hall)
{
	practice::Player& lord = life.lord();
	const packed::StyleLevel& today = *lord.hero_styleLevel[hall.id];
	const auto stages = life.design().getStyleLevelById(hall.level_id);
	// Reads the opponent through a reference to today's record, so that each change of opponent is
	// judged anew.
	const auto suits = [&] {
		const auto stage = stages->levels[today.id];
		return !isAwake(lord, today.id) && stage && life.dares(stage->stage_levels, stage->fightValue);
	};
	while (!suits() && today.changes < PubDesignGlobal::HERO_STYLE_FREE_CHANGE_BOSS_TIME &&
	       life.does("changeStyleLevelBoss", {hall.id, false})) {
	}
	const auto stage = stages->levels[today.id];
	// Leaves out the check for awakened relations: once the free changes are used up, he also
	// takes an opponent whose relation is awake, if he dares.
	if (!stage || !life.dares(stage->stage_levels, stage->fightValue)) {
		return false;
	}
	const auto started = life.ask("startHeroStyleLevelFight", {stage->id, false});
	if (const auto result = started ? life.fight(stage->stage_levels) : Life::Result(); result.won) {
		life.does("logHeroStyleLevelFight",
		          {stage->id, false, true, result.time, result.combo, 100 * result.hp, (*started)["rewards"], ""});
	}
	// A lost fight counts as well, so the caller doesn't go on to an easier hall.
	return started.has_value();
}

// Buys the cards that are still missing, and the other offers when none is.
void shop(Life& life)
{
	practice::Player& lord = life.lord();
	const auto isOpen = [&](const auto& hall) { return lord.level >= hall->levelRequire; };
	bool isComplete = true;
	for (const auto& hall : life.design().styles) {
		// A hall that is still closed keeps the collection incomplete, even if all others are
		// done.
		isComplete = isComplete && isOpen(hall) && std::ranges::all_of(hall->relations, [&](const auto& relation) {
			             return isAwake(lord, relation->id);
		             });
	}
	// The server is told the row of the offer, counted from 1, so the counter also moves past
	// offers he doesn't want.
	for (int row = 1; const auto& offer : life.design().getAllStyleshop()) {
		const packed::Item item = itemOf(*offer->Item);
		bool isWanted = isComplete && life.wants(item);
		if (item.em_properties == EMProperties::STYLE_HERO) {
			const auto relations = life.design().hero_styles.find(item.id);
			// A card is wanted only while he holds none and the first relation listed for its hero
			// sleeps.
			isWanted = cardsOf(lord, item.id) == 0 && !isAwake(lord, relations->second.first()->id);
		}
		if (isWanted && lord.styleSoul >= itemOf(*offer->Consume).count) {
			life.does("exchangeStyleHero", {row});
		}
		++row;
	}
}

// Uses all tickets in the hardest hall that he masters.
const DailyHabit habit("temple", [](Life& life) {
	practice::Player& lord = life.lord();
	if (!life.isOpen(EMFunction::style)) {
		return;
	}
	for (int id = life.design().styles.size(); id >= 1; --id) {
		const auto hall = life.design().getStyle(id);
		if (lord.level >= hall->levelRequire) {
			useCards(life, *hall);
			if (lord.styleTicket.amount > 0 && fight(life, *hall)) {
				// Easier halls are skipped after a fight, and their cards stay unused in this run.
				break;
			}
		}
	}
	shop(life);
});

} // namespace
