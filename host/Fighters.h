#pragma once

#include <map>
#include <string>
#include <vector>

// Descriptions of the fighters that the client adds to the game scene. The client fills these records or derives from
// them; the scene copies them.

// A creature's properties. Chances and percentages are fractions.
struct CreatureSheet {
	std::string name;
	std::string skeleton;
	std::string state;
	std::string ai;
	int id = 0;

	double attack_magic = 0;
	double attack_physics = 0;
	double defence_magic = 0;
	double defence_physics = 0;
	double hp = 0;
	double hit = 0;
	double dodge = 0;
	double attack_magic_percent = 0;
	double attack_physics_percent = 0;
	double defence_magic_percent = 0;
	double defence_physics_percent = 0;
	double hp_percent = 0;
	double lucky = 0;
	double zhuoyue = 0;
	double wushi = 0;
	double shuangbei = 0;
	double dizziness = 0;
	double undizziness = 0;
	double hurtRate = 0;
	// What a lord gains from his heroes in a fight. He regains the hit points of `hp_buff` in ten seconds.
	double attack_magic_buff = 0;
	double attack_physics_buff = 0;
	double defence_magic_buff = 0;
	double defence_physics_buff = 0;
	double hp_buff = 0;
	double lucky_percent = 0;
	double zhuoyue_percent = 0;
	double wushi_percent = 0;
	double shuangbei_percent = 0;
};

// A lord: the player or an opponent.
struct RoleRecord {
	CreatureSheet levelCreature;
	double hp = 0;
	int level = 0;
	double fightValue = 0;
	std::string skillName;
	// The properties that the learned skills add, by the name of the attack.
	std::map<std::string, CreatureSheet> attacks;
	std::map<int, std::string> stateAnimations;
	std::vector<int> disableStates;
	bool hasSkillNotLearned = false;
};

// A hero who fights at a lord's side.
struct FighterRecord {
	CreatureSheet levelCreature;
	double hp = 0;
	double mp = 1000;
	double maxmp = 1000;
	double hun = 500;
	double maxhun = 500;
	std::string skillName;
	int quality = 0;
	// What the hero and his helpers add to the fight value of the lord.
	double fightValue = 0;
};
