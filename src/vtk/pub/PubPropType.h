/*
 * Calculates how much of one property a source gives, one function per source. Each first uses the
 * kind of property to choose its factors or to return 0, then applies the level. The private
 * helpers at the end sort the kinds into groups by ranges of EMPropType, so they rely on the order
 * of its values. No function keeps state or limits the level.
 */
#pragma once

#include "kq/util/Math.h"
#include "vtk/em/EMPropType.h"

// The properties that each source, such as an item or a skill, adds to a role or a hero, by the kind of property. The
// result is 0 for kinds that a source doesn't have.
struct PubPropType {
	static double user_propValue(int type, double level)
	{
		// The first numbers are the values at level 1, the second the growth per level. HP at
		// level 10 is 120 + 30 * 9 = 390.
		return basic(type, 36, 24, 120) + basic(type, 9, 6, 30) * (level - 1);
	}
	static double hero_propValue(int type, double base, double level, double ratio)
	{
		// Only the growth is rounded down, before the level and the ratio apply: base 101 grows by
		// 40, not 40.4, which makes 221 at level 11 with ratio 0.3.
		return isBasic(type) ? base + std::floor(base * 0.4) * (level - 1) * ratio : 0;
	}
	static double hero_buff_propValue(int type, double base, double level, double ratio)
	{
		const bool buff = between(type, EMPropType::ATTACK_MAGIC_BUFF, EMPropType::HP_BUFF);
		return buff ? base + base * (level - 1) * ratio : 0;
	}
	static double hero_skill_propValue(int type, double level, double ratio)
	{
		const bool attack = between(type, EMPropType::ATTACK_MAGIC, EMPropType::ATTACK_PHYSICS);
		return attack ? 400 + 100 * level * ratio : 0;
	}
	static double hero_outboundPropValue(int type, double value, double level)
	{
		return isBasic(type) ? value * (1 + 0.04 * level) : 0;
	}
	static double equip_propValue(int type, double base, double level, double = 0, double = 0)
	{
		const double first = basic(type, 12, 8, 40);
		const double step = basic(type, 0.15, 0.1, 0.5);
		// The growth rises with the level, too: HP at level 21 gains (40 + 0.5 * 20) * 21 / 2 =
		// 525. Without the check other kinds would still get the base.
		return isBasic(type) ? base + Math::round((first + step * (level - 1)) * level / 2) : 0;
	}
	static double equip_enchant_propValue(int type, double level, double = 0, double = 0)
	{
		// These two are points, the percentages below are shares: level 5 gives 5 here, but 0.05
		// there.
		if (type == EMPropType::HIT || type == EMPropType::DODGE) {
			return level;
		}
		const bool percent = between(type, EMPropType::ATTACK_MAGIC_PERCENT, EMPropType::HP_PERCENT);
		return percent ? level * 0.01 : 0;
	}
	static double cimelia_propValue(int type, double base, double level, double ratio)
	{
		switch (type) {
		case EMPropType::ATTACK_MAGIC:
		case EMPropType::ATTACK_PHYSICS:
		case EMPropType::DEFENCE_MAGIC:
		case EMPropType::DEFENCE_PHYSICS:
		case EMPropType::HP:
		case EMPropType::LUCKY:
		case EMPropType::ZHUOYUE:
		case EMPropType::SHUANGBEI: return base + base * (level - 1);
		// Rounded down as a whole: base 10, ratio 2 and level 3 give 20 + 6 = 26, while DODGE
		// gives 20 + 4.8 and thus 24.
		case EMPropType::HIT: return std::floor(base * ratio + (level - 1) * 1.5 * ratio);
		case EMPropType::DODGE: return std::floor(base * ratio + (level - 1) * 1.2 * ratio);
		case EMPropType::ATTACK_MAGIC_PERCENT:
		case EMPropType::ATTACK_PHYSICS_PERCENT: return base * (0.5 + ratio) * level;
		case EMPropType::DEFENCE_MAGIC_PERCENT:
		case EMPropType::DEFENCE_PHYSICS_PERCENT: return base * ratio * level;
		case EMPropType::HP_PERCENT: return base * (1.5 + ratio) * level;
		case EMPropType::WUSHI: return base * level * ratio * 4;
		case EMPropType::DIZZINESS:
		case EMPropType::HURT_RATE: return base * level * ratio;
		// Depends on the level alone; base and ratio have no effect.
		case EMPropType::UNDIZZINESS: return 0.01 * level;
		default: return 0;
		}
	}
	static double guild_skill_propValue(int type, double level) { return basic(type, 18, 12, 60) * level; }
	// Converts the level of a special property into a chance.
	static double level2rate(int type, double level)
	{
		const bool special = between(type, EMPropType::LUCKY, EMPropType::SHUANGBEI);
		// A level of 2000 makes a chance of 0.1. There is no upper limit.
		return special ? level * 0.00005 : 0;
	}

private:
	// Both ends belong to the range.
	static bool between(int type, int first, int last) { return type >= first && type <= last; }
	static bool isBasic(int type) { return between(type, EMPropType::ATTACK_MAGIC, EMPropType::HP); }
	static double basic(int type, double attack, double defence, double hp)
	{
		switch (type) {
		case EMPropType::ATTACK_MAGIC:
		case EMPropType::ATTACK_PHYSICS: return attack;
		case EMPropType::DEFENCE_MAGIC:
		case EMPropType::DEFENCE_PHYSICS: return defence;
		case EMPropType::HP: return hp;
		default: return 0;
		}
	}
};
