#include "kq/dm/HeroInfoDM.h"

#include "kq/dm/HeroInfoStarValuesDM.h"
#include "kq/dm/ReadRows.h"

HeroInfoDM::HeroInfoDM(const engine::Value& row) : HeroInfoColumns(row)
{
	// The column is either the list of stars or an object that has it as "values".
	const engine::Value& stars = row["star"];
	if (stars["values"]) {
		star = readRows<HeroInfoStarValuesDM>(stars, "values", "star_level");
	} else if (stars) {
		star = readRows<HeroInfoStarValuesDM>(row, "star", "star_level");
	}
}
