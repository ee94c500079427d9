#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/model/reddots/Rules.h"
#include "kq/util/Globals.h"
#include "kq/vo/LineUp.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>

using Design = PubDesignGlobal;

namespace {

int typeOf(const LevelHeroDM& hero)
{
	return hero.heroDM->em_creaturetype;
}

} // namespace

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
	return hero.level < record().level && hero.level < hero.maxLevel && hero.UpgradeNeedCoin <= record().coin &&
	       hero.UpgradeNeedSoul <= record().heroSoul;
}

bool dots::canBreakthrough(const LevelHeroDM& hero)
{
	const auto has = [&hero](int em_prop) { return player().getPropCount(em_prop) >= hero.needBreakThroughProp; };
	return hero.canBreakThrough() &&
	       (has(PubCreatureType::break_prop_id(typeOf(hero))) || has(Design::HERO_BREAK_COMMON_PROP_ID));
}

bool dots::isEvolution(const LevelHeroDM& hero)
{
	if (globals().SKIP_RELATIONCS || hero.heroDM->info->is_famous_general != 1) {
		return false;
	}
	const int type = typeOf(hero);
	const double needed = PubCreatureType::star_prop_count(type, player().getHeroStarsInfo()[hero.id]);
	return player().getPropCount(PubCreatureType::star_prop_id(type)) >= needed;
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
	return hasRoom && placed < player().getAllLevelHeroDMs().owned.size();
}
