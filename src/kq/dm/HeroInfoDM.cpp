#include "kq/dm/HeroInfoDM.h"

#include "kq/dm/HeroInfoStarValuesDM.h"
#include "kq/dm/ReadRows.h"

HeroInfoDM::HeroInfoDM(const engine::Value& row) : HeroInfoColumns(row)
{
	// The column is either the list of stars or an object that has it as "values".
	const engine::Value& stars = row["star"];
	star = stars["values"] ? readOptionalRows<HeroInfoStarValuesDM>(stars, "values", star, "star_level")
	                       : readOptionalRows<HeroInfoStarValuesDM>(row, "star", star, "star_level");
}
