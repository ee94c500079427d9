/*
 * Derives a hero's numbers from its design row and the player's record. The constructor turns
 * experience into a level, takes the costs from level, quality and creature type, and then fills
 * `properties`, which the buff getters read. The bonuses for the lord are calculated anew on each
 * call, from copies of the design rows.
 */
#include "kq/dm/LevelHeroDM.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoAdvanceDM.h"
#include "kq/dm/HeroInfoAdvanceValuesDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/rules/Levels.h"
#include "kq/rules/Quality.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMPropType.h"
#include "vtk/pub/PubCreatureType.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubHeroQuality.h"
#include "vtk/pub/PubPropType.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

struct BuffColumn {
	int em_propType;
	double HeroColumns::*designValue;
};

// The order matters: getHeroBuffType() returns the first entry whose design value isn't 0, even if
// the hero has several.
constexpr BuffColumn buffs[] = {
    {EMPropType::ATTACK_MAGIC_BUFF, &HeroDM::attack_magic_buff},
    {EMPropType::ATTACK_PHYSICS_BUFF, &HeroDM::attack_physics_buff},
    {EMPropType::DEFENCE_MAGIC_BUFF, &HeroDM::defence_magic_buff},
    {EMPropType::DEFENCE_PHYSICS_BUFF, &HeroDM::defence_physics_buff},
    {EMPropType::HP_BUFF, &HeroDM::hp_buff},
};

} // namespace

// Members are initialized in the order of their declaration in the class, not in the order written
// here. So `exp` and `qualityLevel` must stay declared before `level`, and `level` and `maxLevel`
// before the costs. `id` reads the member `heroDM`, because `row` has been moved from by then. At
// the highest level, UpgradeNeedSoul is 0.
LevelHeroDM::LevelHeroDM(Found<HeroDM> row, int heroIndex, const packed::Hero& record)
    : heroDM(std::move(row)), heroIndex(heroIndex), id(heroDM->id), exp(record.exp), fragment(record.fragments),
      qualityLevel(record.em_heroQuality), isComplete(record.owned != 0),
      level(Utils::getHeroLevelByExp(exp, qualityLevel)),
      maxLevel(static_cast<int>(PubHeroQuality::max_level(qualityLevel))),
      UpgradeNeedSoul(level < maxLevel ? PubDesignGlobal::hero_level_exp(level) - Utils::getHeroCurExp(exp, level) : 0),
      UpgradeNeedCoin(PubDesignGlobal::hero_upgrade_coin_required(0, level)),
      needBreakThroughProp(PubCreatureType::break_prop_count(
          heroDM->em_creaturetype, PubHeroQuality::hero_quality_em_quality_ratio(qualityLevel)))
{
	addProperties();
}

void LevelHeroDM::addProperties()
{
	// A copy of its own, since entries are erased below.
	std::map<int, double> advance = getAdvance(qualityLevel);
	const double ratio = PubHeroQuality::hero_propValue_em_quality_ratio(qualityLevel);
	// A design value of 1 marks the kind of attack that the hero has.
	for (const auto& [type, attack] : {std::pair(EMPropType::ATTACK_MAGIC, &HeroDM::attack_magic),
	                                   std::pair(EMPropType::ATTACK_PHYSICS, &HeroDM::attack_physics)}) {
		if ((*heroDM).*attack == 1) {
			properties.setEmPropAdd(type, PubPropType::hero_skill_propValue(type, level, ratio));
		} else {
			// Without this kind of attack, the hero gets no advance bonus to it either. Erasing it
			// here keeps it out of the last loop.
			advance.erase(type);
		}
	}
	for (const auto& [type, designValue] : buffs) {
		const double value = (*heroDM).*designValue;
		properties.setEmPropAdd(type, PubPropType::hero_buff_propValue(type, value, level, ratio));
	}
	// A hero has no resistance against stunning and no percentages of the special properties.
	for (const auto& [type, value] : advance) {
		// The last comparison relies on the numbering in EMPropType: types above HP_BUFF are left
		// out.
		if (type != EMPropType::UNDIZZINESS && type != EMPropType::HURT_RATE && type <= EMPropType::HP_BUFF) {
			properties.setEmPropAdd(type, value);
		}
	}
}

const std::string& LevelHeroDM::name() const
{
	return heroDM->name;
}

const std::string& LevelHeroDM::skeleton() const
{
	return heroDM->skeleton;
}

bool LevelHeroDM::canBreakThrough() const
{
	return qualityLevel > EMHeroQuality::WHITE && qualityLevel < EMHeroQuality::ORANGE_2;
}

int LevelHeroDM::country() const
{
	return heroDM->info->country;
}

// Sums up the steps whose quality is at most `quality`, so two reached steps that give 5 each to
// the same property make 10. A hero without advance data gets just the four zeros.
std::map<int, double> LevelHeroDM::getAdvance(int quality) const
{
	std::map<int, double> bonuses{
	    {EMPropType::LUCKY, 0}, {EMPropType::ZHUOYUE, 0}, {EMPropType::WUSHI, 0}, {EMPropType::SHUANGBEI, 0}};
	if (!heroDM->info->advance) {
		return bonuses;
	}
	for (const auto& step : heroDM->info->advance->values) {
		if (Utils::compHeroQuality(quality, step->advance_level) >= 0) {
			for (const auto& property : step->properties) {
				bonuses[property->em_propType] += property->value;
			}
		}
	}
	return bonuses;
}

int LevelHeroDM::getHeroBuffType() const
{
	const auto* const buff =
	    std::ranges::find_if(buffs, [this](const BuffColumn& each) { return (*heroDM).*each.designValue != 0; });
	return buff == std::end(buffs) ? 0 : buff->em_propType;
}

LevelHeroDM::Buff LevelHeroDM::getHeroBuff() const
{
	const int type = getHeroBuffType();
	// The value comes from `properties`, so it includes advance bonuses to this buff. A sum of
	// 12.7 is shown as 12.
	return type == 0 ? Buff{EMPropType::ATTACK_MAGIC_BUFF, 0} : Buff{type, std::floor(properties.getEmProp(type))};
}

double LevelHeroDM::getHeroFightValue() const
{
	return PubDesignGlobal::hero_fightValue(level, PubHeroQuality::hero_propValue_em_quality_ratio(qualityLevel));
}

Rows<PropertiesDM> LevelHeroDM::getHeroBasicPro() const
{
	// The deep copy is needed because the loop overwrites the values. A plain copy of Rows shares
	// its rows, so each call would scale the design table itself once more.
	Rows<PropertiesDM> properties = heroDM->info->outbound_properties.copy();
	for (const auto& property : properties) {
		const int type = property->em_propType;
		property->value = std::floor(PubPropType::hero_outboundPropValue(type, property->value, level));
	}
	return properties;
}

// Uses the values that getHeroBasicPro() has already rounded down, so the fight value matches the
// listed bonuses.
double LevelHeroDM::getHeroBasicProValue() const
{
	zkLevelCreatureVO sum;
	sum.add(getHeroBasicPro());
	return sum.getFightValue();
}
