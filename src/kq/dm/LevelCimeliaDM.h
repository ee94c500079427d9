#pragma once

#include "kq/dm/Rows.h"

class CimeliaDM;
class PropertiesDM;

// A treasure of a player. Its level and its bonuses grow with the experience.
class LevelCimeliaDM : public engine::Object {
public:
	LevelCimeliaDM() : LevelCimeliaDM(nullptr, 0, 0) {}
	LevelCimeliaDM(Found<CimeliaDM> cimeliaDM, int index, int exp);

	Found<CimeliaDM> cimeliaDM;
	// The place in the bag, in a melting pool or on the lord, from 1; 0 for a treasure that is only shown.
	int index;
	int id;
	// A member of EMQuality.
	int quality;
	int exp;

	int getLevel() const;
	// The experience within the level.
	double getCurExp() const;
	// The bonuses at this level.
	Rows<PropertiesDM> getProperties() const;
};

using CimeliaPtr = Found<LevelCimeliaDM>;
