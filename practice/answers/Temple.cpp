/*
 * Answers the temple's requests about bosses, relations between heroes, and hero cards. Each hall
 * has a record of the boss who waits there and of the day's fights and changes; fights find their
 * hall through that boss, and changeBoss puts another in his place. A fight takes two requests:
 * the first pays and rolls the drops, the second brings the result. Relations need cards in
 * hero_stylePackage, the same counts that melting lowers. A new day clears the counts of the halls
 * but keeps their bosses.
 */
#include "kq/dm/CopyDM.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Attempts.h"
#include "practice/Judge.h"
#include "practice/Server.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/StyleLevel.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroQuality.h"

#include <algorithm>
#include <vector>

using engine::Value;

namespace practice {

namespace {

// The hall with this id, if the player may enter it.
Found<StyleDM> openHall(const Player& player, int id)
{
	const auto hall = player.design().getStyle(id);
	return hall && player.level >= hall->levelRequire ? hall : nullptr;
}

// The bosses

// Only the boss who waits in a hall can be fought.
Reply startFight(Player& player, int stageId, bool isPaid)
{
	constexpr int most = 255; // The record has one byte for them.
	for (int id = 1; id <= player.hero_styleLevel.size(); ++id) {
		packed::StyleLevel& today = *player.hero_styleLevel[id];
		// Each lookup yields null if the one before did, so one check of stage covers a different
		// boss, a closed hall and missing design rows.
		const auto hall = today.id == stageId ? openHall(player, id) : nullptr;
		const auto stages = hall ? player.design().getStyleLevelById(hall->level_id) : nullptr;
		const auto stage = stages ? stages->levels[stageId] : nullptr;
		if (!stage) {
			continue;
		}
		// This has to come before the payment: if there is an answer to a repeated start, it goes
		// out without a second price or a second count.
		if (const auto again = repeatStart(player, {"logHeroStyleLevelFight", {stageId, isPaid}})) {
			return *again;
		}
		const packed::Item price = isPaid ? packed::Item{.em_properties = EMProperties::MONEY,
		                                                 .count = PubDesignGlobal::HERO_STYLE_CHALLENGE_MONEY}
		                                  : packed::Item{.em_properties = EMProperties::STYLE_TICKET,
		                                                 .count = PubDesignGlobal::HERO_STYLE_CHALLENGE_TICKET_COST};
		// The fight is begun under the name of the request that ends it, with the same two
		// arguments. repeatStart, beginFight and endFight have to agree on them, so change them
		// together.
		const Reply reply = beginFight(player, {"logHeroStyleLevelFight", {stageId, isPaid}}, {price},
		                               rollDrops(stage->drops, player.server.dice));
		if (!reply.code) {
			today.fights = std::min(today.fights + 1, most);
			player.count(EMDailyMission::HERO_TEMPLE);
		}
		return reply;
	}
	// No hall open to the player has this boss at present.
	return EMError::NOT_ENOUGH_LEVEL;
}

Reply finishFight(Player& player, int stageId, bool isPaid, bool won, double time, double combo, double hp, Value drops)
{
	// The drops in the request count only for a win; a lost fight passes on an empty value.
	return endFight(player, {"logHeroStyleLevelFight", {stageId, isPaid}},
	                {time, combo, hp, won ? std::move(drops) : Value()});
}

// Another boss of the hall takes the place of the present one.
Reply changeBoss(Player& player, int hallId, bool isPaid)
{
	const auto hall = openHall(player, hallId);
	const auto stages = hall ? player.design().getStyleLevelById(hall->level_id) : nullptr;
	packed::StyleLevel* const today = player.hero_styleLevel[hallId];
	if (!stages || !today) {
		return EMError::NOT_ENOUGH_LEVEL;
	}
	// The present boss is left out, so a change brings a different one. A hall with a single boss
	// therefore can't change.
	std::vector<int> others;
	for (const auto& stage : stages->levels) {
		if (stage->id != today->id) {
			others.push_back(stage->id);
		}
	}
	// Free changes are used up first, even if the request offers to pay.
	const bool isFree = freeBossChangesLeft(today->changes) > 0;
	if (others.empty() || (!isFree && !isPaid)) {
		return EMError::NOT_ENOUGH_FREE_TIMES;
	}
	const Goods price{{.em_properties = EMProperties::MONEY, .count = PubDesignGlobal::HERO_STYLE_CHANGE_BOSS_MONEY}};
	if (const int refusal = player.trade(isFree ? Goods() : price)) {
		return refusal;
	}
	today->id = others[player.server.dice.whole(0, static_cast<int>(others.size()) - 1)];
	// This adds 1 for a free change and 0 for a paid one, so paid changes don't reduce the free
	// ones.
	today->changes += isFree;
	return {{"heroStyleLevel_id", today->id}};
}

// The relations

Reply awaken(Player& player, int relationId)
{
	for (const auto& hall : player.design().styles) {
		const auto relation = std::ranges::find(hall->relations, relationId, [](const auto& each) { return each->id; });
		// A relation in a closed hall is passed over like an unknown one, and the search ends in
		// PARAM_ERROR.
		if (relation == hall->relations.end() || !openHall(player, hall->id)) {
			continue;
		}
		if (std::ranges::count(player.hero_style, relationId, &packed::Id::id) > 0) {
			return EMError::HERO_HERO_STYLE_ALREADY_ACTIVE;
		}
		// An entry stays in the package with a count of 0 after its cards have melted, so finding
		// the id isn't enough.
		const bool isComplete = std::ranges::all_of((*relation)->creature_ids.items(), [&player](const Value& hero) {
			return std::ranges::any_of(player.hero_stylePackage, [&hero](const packed::StyleHero& held) {
				return held.id == hero.toInt() && held.count > 0;
			});
		});
		if (!isComplete) {
			return EMError::HERO_HERO_STYLE_NOT_ENOUGH;
		}
		// The cards are a condition, not a price: none is taken away.
		player.hero_style.add({relationId});
		return {};
	}
	return EMError::PARAM_ERROR;
}

// The cards

// What the cards of a hero melt into.
Goods soulsOf(const HeroDM& hero, int cards)
{
	// The souls for one card are cut to a whole number before they are multiplied. At 2.5 for a
	// card, three cards would give 6, not 7, which is the same as melting them one by one.
	const double each = PubHeroQuality::hero_style_melting_style_soul_count(hero.info->quality);
	return {{.em_properties = EMProperties::STYLE_SOUL, .count = cards * static_cast<int>(each)}};
}

Reply melt(Player& player, int number)
{
	packed::StyleHero* const held = player.hero_stylePackage[number];
	const auto hero = held ? player.design().getHero(held->id) : nullptr;
	if (!hero || held->count < 1) {
		return EMError::HERO_STYLE_HERO_NOT_OWN;
	}
	// The entry remains even at 0, so the numbers of the other entries don't shift.
	--held->count;
	return player.give(soulsOf(*hero, 1));
}

Reply meltQualities(Player& player, Value qualities)
{
	int souls = 0;
	for (packed::StyleHero& held : player.hero_stylePackage) {
		const auto hero = player.design().getHero(held.id);
		if (hero && std::ranges::count(qualities.items(), hero->info->quality) > 0) {
			// An entry without cards adds 0. If the sum stays 0, the request is answered as if no
			// card were owned.
			souls += soulsOf(*hero, held.count).front().count;
			held.count = 0;
		}
	}
	return souls > 0 ? player.give({{.em_properties = EMProperties::STYLE_SOUL, .count = souls}})
	                 : Reply(EMError::HERO_STYLE_HERO_NOT_OWN);
}

Reply exchange(Player& player, int row)
{
	const auto offer = player.design().getAllStyleshop()[row];
	// give takes the goods first and the price second, the reverse of trade.
	return offer ? player.give({itemOf(*offer->Item)}, {itemOf(*offer->Consume)}) : Reply(EMError::PARAM_ERROR);
}

const Feature temple([](Answers& answer) {
	answer("startHeroStyleLevelFight", startFight);
	answer("logHeroStyleLevelFight", finishFight);
	answer("changeStyleLevelBoss", changeBoss);
	answer("activeHeroStylePartner", awaken);
	answer("meltingStyleHero", melt);
	answer("autoMeltingStyleHero", meltQualities);
	answer("exchangeStyleHero", exchange);
	answer.eachDay([](Player& player) {
		for (packed::StyleLevel& hall : player.hero_styleLevel) {
			// Assigning a record that has just the id resets the counts to their defaults.
			hall = {.id = hall.id};
		}
	});
});

} // namespace

} // namespace practice
