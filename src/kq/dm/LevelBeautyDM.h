#pragma once

#include "kq/dm/Rows.h"
#include "vtk/packed/Beauty.h"

class BeautyDM;
class PropertiesDM;
class zkLevelCreatureVO;
namespace packed {
struct Beauty;
}

// A beauty of a player: the design row together with the player's numbers.
//
// Each quality allows the player a number of lingerings with her, and each lingering strengthens the lord.
class LevelBeautyDM : public engine::Object {
public:
	LevelBeautyDM() : LevelBeautyDM(nullptr, 0, {}) {}
	LevelBeautyDM(Found<BeautyDM> beautyDM, int beautyIndex, const packed::Beauty& record);

	Found<BeautyDM> beautyDM;
	// The number of the beauty in the player's collection, from 1. Requests and rooms use it.
	int beautyIndex;
	int id;
	// A member of EMHeroQuality.
	int emQuality;
	int lingerTimes;
	int fragment;
	bool isCalled;

	// How many lingerings all qualities up to this one allow together.
	int getMaxLingerTimesByEMQuality(int quality) const;
	int getAllLingerTimes() const { return getMaxLingerTimesByEMQuality(emQuality); }

	// The bonuses that a lingering gives, by its number from 1. There are none beyond the highest quality.
	Rows<PropertiesDM> getPropertyByCurLingerTime(int time) const;

	// Adds the bonuses of all lingerings so far.
	void addPropertiesTo(zkLevelCreatureVO& sum) const;
};

using BeautyPtr = Found<LevelBeautyDM>;
