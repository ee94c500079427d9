#pragma once

#include "host/Fighters.h"
#include "kq/dm/Found.h"
#include "kq/dm/LevelProtossDM.h"
#include "kq/dm/LevelSkillDM.h"
#include "kq/vo/LineUp.h"
#include "vtk/packed/GuildSkill.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class HeroFashionDM;
class LevelBeautyDM;
class LevelCimeliaDM;
class LevelEquipDM;
class WashedWearDM;

// Everything that makes a lord strong.
struct RoleSources {
	std::string name;
	// A member of EMRoleType.
	int em_roleType = 0;
	int level = 1;
	LineUp team;
	// By hero id.
	std::map<int, int> heroStars;
	std::map<int, LevelProtossDM> protoss;
	std::vector<LevelSkillDM> skills;
	std::vector<Found<LevelEquipDM>> equips;
	std::map<int, Found<WashedWearDM>> wears;
	std::vector<Found<HeroFashionDM>> heroFashions;
	std::vector<Found<LevelCimeliaDM>> cimelias;
	std::vector<Found<LevelBeautyDM>> beauties;
	// The ids of the awakened relations in the hero temple.
	std::set<int> styles;
	std::vector<packed::Entry<packed::GuildSkill>> guildSkills;
};

// The properties, the fight value and the skills of a lord, as the host's game scene takes them.
class RolePropertiesVO : public RoleRecord {
public:
	RolePropertiesVO() = default;
	explicit RolePropertiesVO(const RoleSources& of);

	// The total of a kind of property (EMPropType). `levelCreature` has the same values, except for the special
	// properties: there they are chances, here whole levels.
	double getRoleProp(int em_propType) const;

	// What the costumes add.
	zkLevelCreatureVO rolePropertiesVO_heroFashion;
	// What the star spirits add to the fight value.
	double protossFightValue = 0;

private:
	void learn(const std::vector<LevelSkillDM>& skills);

	zkLevelCreatureVO totals;
};
