/*
 * Decides when heroes are marked: one of the owned heroes can grow, or the line-up has a free slot
 * and a hero to fill it. Growth means a level, a breakthrough or a star, each judged by its own
 * rule for one hero.
 */
#include "kq/rules/Heroes.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/model/reddots/Rules.h"
#include "kq/util/Globals.h"
#include "kq/vo/LineUp.h"

#include <algorithm>

bool dots::heroes()
{
	return isOpen(EMFunction::hero) && (heroGrowth() || formation());
}

bool dots::heroGrowth()
{
	return std::ranges::any_of(player().getAllLevelHeroDMs().owned, [](const auto& entry) {
		const LevelHeroDM& hero = *entry.second;
		return canUpgrade(hero) || canBreakthrough(hero) || isEvolution(hero);
	});
}

bool dots::canUpgrade(const LevelHeroDM& hero)
{
	// A hero has to be below the player's level, so at equal levels there is no mark however much
	// coin and soul there is.
	return hero.level < record().level && hero.level < hero.maxLevel && hero.UpgradeNeedCoin <= record().coin &&
	       hero.UpgradeNeedSoul <= record().heroSoul;
}

bool dots::canBreakthrough(const LevelHeroDM& hero)
{
	// Being able to pay either of the two prices is enough.
	return hero.canBreakThrough() &&
	       (canPay(Utils::breakthroughPrice(hero, false)) || canPay(Utils::breakthroughPrice(hero, true)));
}

bool dots::isEvolution(const LevelHeroDM& hero)
{
	return !globals().SKIP_RELATIONCS && hero.heroDM->info->is_famous_general == 1 &&
	       canPay(Utils::starPrice(*hero.heroDM, player().getHeroStarsInfo()[hero.id]));
}

// Whether a slot is free and the player has a hero for it.
bool dots::formation()
{
	const int level = record().level;
	std::size_t placed = 0;
	bool hasRoom = false;
	for (const TeamSlot& slot : teamSlots) {
		const bool isTaken = player().getLineUp().at(slot) != nullptr;
		// At the level at which a place opens, its main hero doesn't count as placed yet.
		placed += isTaken && (slot.partner > 0 || slot.requiredLevel() < level);
		hasRoom |= !isTaken && slot.requiredLevel() <= level;
	}
	// With 5 heroes owned and 5 counted as placed nobody is left over, so a free slot alone gives
	// no mark.
	return hasRoom && placed < player().getAllLevelHeroDMs().owned.size();
}
