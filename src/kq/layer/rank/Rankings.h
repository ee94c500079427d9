#pragma once

#include "vtk/interact/Request.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Geometry.h"
#include "engine/Value.h"

#include <functional>
#include <string>
#include <vector>

// A column of a ranking. The rows are records of the server.
struct Column {
	int em_rowName; // its header
	std::function<std::string(const engine::Value& row)> text;
	// By default, the first three places have colours of their own.
	engine::Color (*color)(const engine::Value& row) = nullptr;
};

// A kind of ranking: how the client gets it, and what its table shows.
struct Ranking {
	int em_rankType;
	Request (*request)();
	// Those behind the place.
	std::vector<Column> columns;
	// The feature (EMFunction) that a player needs to be ranked; 0 if there is none.
	int em_function = 0;
	// The fields of the reply with the player's own place and the rows, and the field of a row with the player whose
	// details it opens.
	const char* rank = "myRank";
	const char* rows = "rankDatas";
	const char* userId = "userId";
	// What stands beside the player's own place, and its field of the reply. By default, that is his fight value.
	const char* ownCaption = LocaleGlobal::my_fightValue;
	const char* ownValue = nullptr;

	// The number of the layouts for a table of this width.
	int layout() const { return columns.size() == 3 ? 1 : 2; }
};

// The rankings for a screen that begins with one of them, in the order of their tabs. That of the guild's beast stands
// alone.
std::vector<Ranking> rankingsFor(int em_rankType, const std::string& guildName);
