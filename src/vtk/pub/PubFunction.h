/*
 * Maps a feature's id to its guide, its animation and an extra level, without any state. The two
 * switches treat features that they don't name in opposite ways: getGuide gives them no guide,
 * while hasAnimation gives them an animation as long as they belong to EMFunction. A new feature
 * therefore needs a case only where that doesn't suit it.
 */
#pragma once

#include "vtk/em/EMFunction.h"

// What happens when a feature is unlocked.
struct PubFunction {
	// The id of the guide that introduces the feature, or 0.
	static int getGuide(int feature)
	{
		switch (feature) {
		case EMFunction::fight: return 1;
		case EMFunction::equip: return 2;
		// Features that share a guide are listed together, so each of them leads to the same id.
		case EMFunction::activity:
		case EMFunction::activity_online_pack:
		case EMFunction::activity_level_pack:
		case EMFunction::activity_7days_pack:
		case EMFunction::activity_secret_shop: return 3;
		case EMFunction::equip_strengthen:
		case EMFunction::equip_xiangqian:
		case EMFunction::equip_hecheng: return 5;
		case EMFunction::recharge: return 9;
		case EMFunction::hero_strengthen: return 12;
		case EMFunction::hero:
		case EMFunction::style: return 13;
		case EMFunction::hero_advance: return 14;
		case EMFunction::research: return 15;
		case EMFunction::bar:
		case EMFunction::role_peishi: return 16;
		case EMFunction::fight_pveElite: return 17;
		case EMFunction::pvp: return 18;
		case EMFunction::guild: return 19;
		case EMFunction::formation: return 20;
		case EMFunction::cimelia: return 21;
		case EMFunction::equip_enchant: return 22;
		case EMFunction::beauty: return 25;
		default: return 0;
		}
	}
	static bool hasAnimation(int feature)
	{
		// Lists the exceptions, which are unlocked without an animation.
		switch (feature) {
		case EMFunction::research_all:
		case EMFunction::research_tour:
		case EMFunction::research_manager:
		case EMFunction::role:
		case EMFunction::beauty_chanmian:
		case EMFunction::beauty_xiushen:
		case EMFunction::beauty_favor:
		case EMFunction::list:
		case EMFunction::cashcow:
		case EMFunction::morph:
		case EMFunction::announcement:
		case EMFunction::melee:
		case EMFunction::activityChangAn:
		case EMFunction::activitySupremacy:
		case EMFunction::society3:
		case EMFunction::protoss: return false;
		// The check keeps numbers that aren't features, such as 0, from counting as animated
		// unless EMFunction contains them.
		default: return EMFunction::constains(feature);
		}
	}
	// The role level that the feature requires in addition to its unlocking.
	static int getOpenLevel(int feature) { return feature == EMFunction::melee ? 35 : 0; }
};
