#pragma once

#include "engine/Geometry.h"
#include "engine/Value.h"

#include <string>

namespace engine {
class Node;
class Widget;
} // namespace engine
class Record;

// A lord with his place in a ranking, as the ladder, the rankings and the lobby of the melee show him.
struct LordPlace {
	// Reads a record such as PVPRank.
	static LordPlace of(const Record& record, int rank);
	// The player himself.
	static LordPlace own(int rank);

	int rank = 0;
	std::string name;
	int level = 0;
	int vip = 0;
	int em_roleType = 0;
	// The id of the worn costume, if there is one.
	engine::Value fashion;
	// Also if his VIP level is 0, as the player sees himself.
	bool alwaysShowsVip = false;
};

// Fills those of these controls that the cell has. In a layout with several lords, the names end with "_1", "_2" and so
// on; this ending is the last argument; only "Text_VIP" has none. The style "lordCard" has all of them.
//
//	T_RankerIcon          the medal of the first three
//	T_Value_Ranking       the rank of all others
//	T_Value_Name, T_Value_Level
//	T_Value_VIP, Text_VIP hidden for others without a VIP level, and in editions that don't show it
//	T_CompetitorIcon      the portrait
//	Panel_CompetitorIcon  the figure
void showLord(engine::Node& cell, const LordPlace& lord, const std::string& ending = "");

bool hasMedal(int rank);
// Shows the medal of the first three places, and the number of all others. Places from 0 down are left empty.
void showRank(engine::Widget& medal, engine::Widget& number, int rank);

// The colour of the texts in the row of this place, from 1. The first three have colours of their own.
engine::Color colorOfPlace(int place);
