/*
 * Works out amounts and prices in props for heroes. The ids and counts come from design formulas
 * that yield doubles, which are cut to whole numbers here.
 */
#include "kq/rules/Heroes.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroQuality.h"

int Utils::hero2Prop(const HeroDM& hero)
{
	// The formula has no value for orange ones.
	constexpr int forOrange = 60;
	const int quality = hero.info->quality;
	// Orange is handled before the formula is asked, since the cast needs a real number.
	return quality == EMHeroQuality::ORANGE
	           ? forOrange
	           : static_cast<int>(PubHeroQuality::recruit_same_hero_to_prop_count(quality));
}

packed::Item Utils::breakthroughPrice(const LevelHeroDM& hero, bool withCommonProp)
{
	const double own = PubCreatureType::break_prop_id(hero.heroDM->em_creaturetype);
	// The choice changes only the id. The count is the same for the hero's own props and the
	// common ones.
	return {.em_properties = EMProperties::PROP,
	        .id = withCommonProp ? PubDesignGlobal::HERO_BREAK_COMMON_PROP_ID : static_cast<int>(own),
	        .count = static_cast<int>(hero.needBreakThroughProp)};
}

// `stars` is the number that the hero has now. This function doesn't compare it with mostStars, so
// callers must stop there themselves.
packed::Item Utils::starPrice(const HeroDM& hero, int stars)
{
	const int type = hero.em_creaturetype;
	return {.em_properties = EMProperties::PROP,
	        .id = static_cast<int>(PubCreatureType::star_prop_id(type)),
	        .count = static_cast<int>(PubCreatureType::star_prop_count(type, stars))};
}
