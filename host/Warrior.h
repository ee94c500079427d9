#pragma once

#include "host/Fighters.h"

#include <string>
#include <vector>

// What a warrior can do besides normal strikes.
struct FightSkill {
	// Protects the user, or hits all opponents around the user, in front of the user, or around the target.
	enum class Area { Self, Around, Ahead, Target };

	std::string name;
	std::string look = "slash"; // an action of the effect "ui_jineng"
	Area area = Area::Ahead;
	double range = 130;
	double power = 1; // times the damage of a normal strike
	double cooling = 8;
	bool stuns = false;
	bool pushesBack = false;

	// What the user's training adds to the properties while the skill has its effect.
	double attack_magic = 0;
	double attack_physics = 0;
	double defence = 0;
};

// Somebody or something that takes part in a fight, as it enters.
struct Warrior {
	enum class Rank { Soldier, Hero, Lord, Boss, Building };

	Rank rank = Rank::Soldier;
	CreatureSheet sheet;
	// The distance from which the warrior strikes.
	double reach = 90;
	double speed = 110;
	double size = 1;
	// The hit points that the warrior regains in each second.
	double recovery = 0;
	std::vector<FightSkill> skills;
	// Hits are counted, but never fell it.
	bool endures = false;
	// Attacks buildings before anybody else.
	bool storms = false;

	bool isRanged() const { return reach >= 200; }
};

// Warriors who enter together. If their lord or their building falls, the others flee.
using Troop = std::vector<Warrior>;
