/*
 * Lets heroes gain levels, quality and stars, and picks the pills that a player can use for
 * breakthroughs. Each request looks up the hero, checks its limits, pays through Player::trade and
 * changes the player's records only if that returns 0. Levels and quality are part of the hero's
 * record, which the battle team holds as copies, so updateTeam has to follow each such change.
 * Stars are kept in a list of their own.
 */
#include "practice/answers/HeroGrowth.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Heroes.h"
#include "kq/rules/Quality.h"
#include "practice/Answers.h"
#include "vtk/em/EMCreatureType.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Item.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <vector>

namespace practice {

namespace {

// Null for heroes whom the player doesn't own.
Found<const LevelHeroDM> heroOf(const Player& player, int heroIndex)
{
	// Numbers start at 1, and one without a record gives null, so callers may pass on what the
	// client sent.
	const packed::Hero* const record = player.heroes[heroIndex];
	const auto row = record && record->owned ? player.design().getHero(record->id) : nullptr;
	return row ? std::make_shared<LevelHeroDM>(row, heroIndex, *record) : nullptr;
}

// The battle team has its own copies of the main heroes.
void updateTeam(Player& player, int heroIndex)
{
	// Needs a valid number, and has to run after the change, or else the team would get the old
	// values again. If the hero isn't in the team, nothing is replaced.
	const packed::Hero& hero = *player.heroes[heroIndex];
	std::ranges::replace_if(
	    player.usedHeroes, [&](const packed::Hero& used) { return used.id == hero.id; }, hero);
}

int raiseLevel(Player& player, int heroIndex)
{
	const auto hero = heroOf(player, heroIndex);
	if (!hero) {
		return EMError::HERO_NOT_EXIST;
	}
	if (hero->level >= hero->maxLevel) {
		return EMError::QUALITY_MAX_LEVEL_LIMIT;
	}
	// A hero may reach the player's level but not pass it: with a player of level 30, a hero of
	// level 29 can still rise, one of level 30 can't.
	if (hero->level >= player.level) {
		return EMError::HERO_LEVEL_CANT_PASS_USER;
	}
	const int soul = static_cast<int>(hero->UpgradeNeedSoul);
	const int coin = static_cast<int>(hero->UpgradeNeedCoin);
	const int refusal = player.trade({{.em_properties = EMProperties::COIN, .count = coin},
	                                  {.em_properties = EMProperties::HERO_SOUL, .count = soul}});
	if (!refusal) {
		// The level itself isn't set. The soul paid becomes experience, and the next heroOf builds
		// its LevelHeroDM from the changed record.
		player.heroes[heroIndex]->exp += soul;
		player.count(EMDailyMission::HERO_UPGRADE);
		updateTeam(player, heroIndex);
	}
	return refusal;
}

// Gains one level, or automatically as many as the player can pay.
Reply upgradeHeroByHeroSoul(Player& player, bool isAutomatic, int heroIndex)
{
	const int refusal = raiseLevel(player, heroIndex);
	// Only the first refusal reaches the client. If three levels succeed and the fourth is
	// refused, the reply is still a success. Each round looks the hero up again, so limits and
	// price are those of the new level.
	while (isAutomatic && !refusal && raiseLevel(player, heroIndex) == EMError::SUCCESS) {
	}
	return refusal;
}

Reply qualityHeroMethodTwo(Player& player, int heroIndex, bool withCommonProp)
{
	const auto hero = heroOf(player, heroIndex);
	if (!hero) {
		return EMError::HERO_NOT_EXIST;
	}
	if (hero->qualityLevel == EMHeroQuality::WHITE) {
		return EMError::NOT_ENOUGH_QUALITY;
	}
	// Without a next quality this falls back to the present one, and being equal then means that
	// the highest is reached.
	const int next = Utils::getHeroQualityNext(hero->qualityLevel).value_or(hero->qualityLevel);
	if (next == hero->qualityLevel) {
		return EMError::MAX_QUALITY_LIMIT;
	}
	const int refusal = player.trade({Utils::breakthroughPrice(*hero, withCommonProp)});
	if (!refusal) {
		player.heroes[heroIndex]->em_heroQuality = next;
		player.count(EMDailyMission::HERO_BREAKTHROUGH);
		updateTeam(player, heroIndex);
	}
	return refusal;
}

// The number of the record with this id, or the next free one.
template <class Thing>
int numberOf(const Numbered<Thing>& things, int id)
{
	// If nothing is found, the result is the size plus 1. The lookup of that number gives null,
	// and it is also the number that the next added record gets.
	return static_cast<int>(std::ranges::find(things, id, &Thing::id) - things.begin()) + 1;
}

// Gives a famous general one more star.
Reply evolveHero(Player& player, int heroId)
{
	const auto hero = heroOf(player, numberOf(player.heroes, heroId));
	const int starsNumber = numberOf(player.heroStars, heroId);
	// A hero without a record here has no stars yet; the record is added with the first one.
	const packed::HeroStars* const held = player.heroStars[starsNumber];
	const int stars = held ? held->stars : 0;
	if (!hero || hero->heroDM->info->is_famous_general != 1 || stars >= Utils::mostStars) {
		return EMError::PARAM_ERROR;
	}
	if (hero->level < PubDesignGlobal::HERO_EVOLVE_MIN_LEVEL) {
		return EMError::HERO_EVOLVE_LEVEL_NOT_ENOUGH;
	}
	if (const int refusal = player.trade({Utils::starPrice(*hero->heroDM, stars)})) {
		return refusal;
	}
	// starsNumber was the next free number, so after the addition it stands for the new record. It
	// is looked up again below, because `held` is still null in this case.
	if (!held) {
		player.heroStars.add({heroId});
	}
	player.heroStars[starsNumber]->stars = stars + 1;
	return {};
}

const Feature heroGrowth([](Answers& answer) {
	answer("upgradeHeroByHeroSoul", upgradeHeroByHeroSoul);
	answer("qualityHeroMethodTwo", qualityHeroMethodTwo);
	answer("evolveHero", evolveHero);
});

} // namespace

packed::Item breakthroughPills(const Player& player, std::int64_t number, int count)
{
	std::vector<int> types;
	for (int index = 1; index <= player.heroes.size(); ++index) {
		// A type is listed once for each hero who can break through, so types that several heroes
		// share come up more often.
		if (const auto hero = heroOf(player, index); hero && hero->canBreakThrough()) {
			types.push_back(hero->heroDM->em_creaturetype);
		}
	}
	// The number wraps around the list: number 7 with three heroes gives 7 % 3 = 1, the second
	// one. The same number can give another type once the list changes, so callers that need a
	// lasting choice have to keep the result.
	const int type =
	    types.empty() ? EMCreatureType::JIN_ZHAN_PHYSICS : types[static_cast<std::size_t>(number) % types.size()];
	return prop(PubCreatureType::break_prop_id(type), count);
}

} // namespace practice
