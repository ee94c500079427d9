#pragma once

#include "kq/dm/Rows.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "vtk/packed/Hero.h"

#include <map>
#include <string>

class HeroDM;
class PropertiesDM;
namespace packed {
struct Hero;
}

// A hero of a player: the design row together with the player's numbers, and all that follows from both.
class LevelHeroDM : public engine::Object {
public:
	LevelHeroDM() : LevelHeroDM(nullptr, 0, {}) {}
	LevelHeroDM(Found<HeroDM> heroDM, int heroIndex, const packed::Hero& record);

	Found<HeroDM> heroDM;
	// The number of the hero in the player's collection, from 1; 0 for a hero who is only shown.
	int heroIndex;
	int id;
	int exp;
	int fragment;
	// A member of EMHeroQuality.
	int qualityLevel;
	// False while the player only holds fragments.
	bool isComplete;
	int level;

	// The hero's properties, without those of equipment or partners.
	zkLevelCreatureVO properties;

	int maxLevel;
	// For the next level and the next quality.
	double UpgradeNeedSoul;
	double UpgradeNeedCoin;
	double needBreakThroughProp;
	// White heroes never reach another quality, and there is none above the highest one.
	bool canBreakThrough() const;

	const std::string& name() const;
	const std::string& skeleton() const;
	int country() const;

	// The bonuses of all qualities up to this one, by EMPropType. The four special properties are always included.
	std::map<int, double> getAdvance(int quality) const;

	// The kind of buff that the hero gives (EMPropType); 0 if there is none.
	int getHeroBuffType() const;
	struct Buff {
		int em_propType;
		double value;
	};
	// The buff with its rounded value, as screens show it: ATTACK_MAGIC_BUFF and 0 if there is none.
	Buff getHeroBuff() const;

	// The fight value that follows from level and quality.
	double getHeroFightValue() const;
	// What the hero adds to the lord as a main hero of the battle team, and the fight value of these bonuses.
	Rows<PropertiesDM> getHeroBasicPro() const;
	double getHeroBasicProValue() const;
	// Both fight values together, as hero screens show it.
	double getHeroFightValueByHeroDM() const { return getHeroFightValue() + getHeroBasicProValue(); }

private:
	void addProperties();
};

using HeroPtr = Found<LevelHeroDM>;
