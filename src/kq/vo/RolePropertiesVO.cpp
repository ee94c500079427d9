/*
 * Computes a lord's record from everything that strengthens him. Bonuses first collects one sum
 * per source, then total() joins these sums property by property with the design formula. The
 * results stay in `totals` as levels, while a copy with chances becomes `levelCreature` and the
 * basis of the fight value. Finally learn() assigns the skills' bonuses to attacks and finds out
 * which states the lord can use.
 */
#include "kq/vo/RolePropertiesVO.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/HeroInfoStarValuesDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/interact/player/PlayerStyles.h"
#include "kq/model/PubModel.h"
#include "kq/util/Globals.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubPropType.h"

#include <algorithm>
#include <cmath>

namespace {

// What each source adds to the lord. The sources are added up in a fixed order, because the server has to get the same
// numbers.
struct Bonuses {
	zkLevelCreatureVO level;
	zkLevelCreatureVO combinations;
	zkLevelCreatureVO relations;
	zkLevelCreatureVO stars;
	zkLevelCreatureVO protoss;
	zkLevelCreatureVO heroes;
	zkLevelCreatureVO beauties;
	zkLevelCreatureVO styles;
	zkLevelCreatureVO equips;
	zkLevelCreatureVO gems;
	zkLevelCreatureVO cimelias;
	zkLevelCreatureVO guildSkills;
	zkLevelCreatureVO wears;
	zkLevelCreatureVO heroFashions;

	explicit Bonuses(const RoleSources& of);
	void addTeam(const LineUp& team, const std::map<int, int>& heroStars);
	double total(double CreatureSheet::*property) const;
};

Bonuses::Bonuses(const RoleSources& of)
{
	for (const int type : EMPropType::ems()) {
		level.setEmPropAdd(type, PubPropType::user_propValue(type, of.level));
	}
	// Only main heroes pass on their basic properties and their buff. Partners count through
	// relations, combinations and stars, and in the team's fight value.
	for (const HeroPtr& hero : of.team.mainHeroes()) {
		heroes.add(hero->getHeroBasicPro());
		const LevelHeroDM::Buff buff = hero->getHeroBuff();
		heroes.setEmPropAdd(buff.em_propType, buff.value);
	}
	// The setting switches off the combinations and the stars too, since addTeam() adds all three.
	if (!globals().SKIP_RELATIONCS) {
		addTeam(of.team, of.heroStars);
	}
	for (const auto& [id, spirit] : of.protoss) {
		spirit.addPropertiesTo(protoss);
	}
	for (const auto& beauty : of.beauties) {
		beauty->addPropertiesTo(beauties);
	}
	for (const auto& style : PubModel::getInstance().getAllStyles()) {
		styles.add(Utils::getRelationAddById(*style, of.styles));
	}
	for (const auto& equip : of.equips) {
		equip->addPropertiesTo(equips);
		equip->addGemPropertiesTo(gems);
	}
	for (const auto& cimelia : of.cimelias) {
		cimelias.add(cimelia->getProperties());
	}
	for (const packed::GuildSkill& skill : of.guildSkills) {
		guildSkills.setEmPropAdd(skill.em_propType, PubPropType::guild_skill_propValue(skill.em_propType, skill.level));
	}
	for (const auto& [kind, wear] : of.wears) {
		wear->addPropertiesTo(wears);
	}
	for (const auto& fashion : of.heroFashions) {
		heroFashions.add(fashion->properties);
	}
}

// Heroes who fight together, and the stars of all heroes in the team.
void Bonuses::addTeam(const LineUp& team, const std::map<int, int>& heroStars)
{
	relations.add(Utils::getAllActiveHeroRelationsValue(team));
	for (const auto& [type, value] : Utils::getAllActiveHeroCombinationsValue(team)) {
		// Rounded down after the places are summed: 10.6 and 10.7 from two places give 21, not 20.
		combinations.setEmPropAdd(type, std::floor(value));
	}
	for (const HeroPtr& hero : team.heroes()) {
		const auto reached = heroStars.find(hero->id);
		// Stars accumulate: a hero with 3 stars adds the rows of stars 1, 2 and 3. A hero without
		// an entry adds nothing, and a star without a row is skipped.
		for (int star = 1; reached != heroStars.end() && star <= reached->second; ++star) {
			if (const auto row = hero->heroDM->info->getSingleStar(star)) {
				stars.add(row->properties);
			}
		}
	}
}

// Takes a pointer to a member, so that one formula serves all properties. Equipment and gems enter
// it as one sum; the costumes are added outside it, so it doesn't change them.
double Bonuses::total(double CreatureSheet::*property) const
{
	const auto of = [property](const zkLevelCreatureVO& source) { return source.*property; };
	const double role = of(level) + of(combinations) + of(relations) + of(stars) + of(protoss) + of(heroes);
	return PubDesignGlobal::user_total_propValue(role, of(beauties), of(styles), of(equips) + of(gems), of(cimelias),
	                                             of(guildSkills), of(wears)) +
	       of(heroFashions);
}

} // namespace

RolePropertiesVO::RolePropertiesVO(const RoleSources& of)
{
	Bonuses bonuses(of);
	for (const int type : EMPropType::ems()) {
		// total() uses the pointer unchecked, so each kind in EMPropType::ems() needs a case in
		// propertyMember().
		totals.setEmPropAdd(type, bonuses.total(propertyMember(type)));
	}
	// Converts a copy, because getRoleProp() needs the levels in `totals`. The conversion has to
	// come before getFightValue(), which expects chances.
	zkLevelCreatureVO lord = totals;
	lord.level2Rate();
	lord.name = of.name;
	lord.skeleton = of.em_roleType == EMRoleType::MALE ? "man" : "woman";
	lord.state = "male";
	levelCreature = lord;
	level = of.level;
	// Here the percentage is already included: 1000 with 0.2 gives 1200.
	hp = lord.hp * (1 + lord.hp_percent);

	double skillLevels = 0;
	for (const LevelSkillDM& skill : of.skills) {
		// A skill of level 0 counts as 1.
		skillLevels += skill.level + 1;
	}
	fightValue = lord.getFightValue() + PubDesignGlobal::user_total_fightValue({.skillLevels = skillLevels}) +
	             PubDesignGlobal::user_total_fightValue({.heroFightValues = of.team.fightValue()});
	if (of.protoss.contains(LevelProtossDM::companion)) {
		// Changes the sum in place, so this must stay behind the loop that fills `totals`, where
		// the spirits still count as levels.
		bonuses.protoss.level2Rate();
		protossFightValue = lord.getProtossFightValue(bonuses.protoss);
	}
	rolePropertiesVO_heroFashion = bonuses.heroFashions;
	learn(of.skills);
}

void RolePropertiesVO::learn(const std::vector<LevelSkillDM>& skills)
{
	std::map<std::string, zkLevelCreatureVO> bonuses;
	// The highest learned advance of each skill.
	std::map<int, int> advances;
	for (const LevelSkillDM& skill : skills) {
		if (skill.level == LevelSkillDM::notLearned) {
			continue;
		}
		for (const engine::Value& attack : skill.skillDM->attacks.items()) {
			// Skills that name the same attack add up in one entry.
			skill.addPropertiesTo(bonuses[attack.text()]);
		}
		int& highest = advances[skill.skillDM->emSkill];
		highest = std::max(highest, skill.skillDM->advLevel);
	}
	attacks.insert(bonuses.begin(), bonuses.end());
	// All rows up to the highest learned advance apply, in the order of the table. If two of them
	// name the same state, the later one replaces the animation.
	for (const auto& row : PubModel::getInstance().skills) {
		const auto highest = advances.find(row->emSkill);
		if (highest != advances.end() && row->advLevel <= highest->second) {
			for (const engine::Value& each : row->stateAnimations.items()) {
				stateAnimations[each["state"].toInt()] = each["animation"].text();
			}
		}
	}
	// The states in which a creature uses one of the lord's skills.
	constexpr int firstState = 32;
	constexpr int lastState = 37;
	// Keeps six places, one per state, with 0 for a state that has an animation. If only 33 lacks
	// one, the list is 0, 33, 0, 0, 0, 0.
	for (int state = firstState; state <= lastState; ++state) {
		disableStates.push_back(stateAnimations.contains(state) ? 0 : state);
	}
	hasSkillNotLearned = std::ranges::any_of(disableStates, [](int state) { return state != 0; });
}

double RolePropertiesVO::getRoleProp(int em_propType) const
{
	const double total = totals.getEmProp(em_propType);
	// Depends on the numbering of EMPropType, where the special properties have to lie between
	// these two. A total of 12.7 becomes 12, while a percentage such as 0.15 stays as it is.
	const bool isLevel = em_propType >= EMPropType::LUCKY && em_propType <= EMPropType::SHUANGBEI;
	return isLevel ? std::floor(total) : total;
}
