#include "kq/rules/Heroes.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/pub/PubHeroQuality.h"

int Utils::hero2Prop(const HeroDM& hero)
{
	// The formula has no value for orange ones.
	constexpr int forOrange = 60;
	const int quality = hero.info->quality;
	return quality == EMHeroQuality::ORANGE
	           ? forOrange
	           : static_cast<int>(PubHeroQuality::recruit_same_hero_to_prop_count(quality));
}
