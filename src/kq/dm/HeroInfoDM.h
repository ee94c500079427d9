#pragma once

#include "kq/dm/HeroInfoColumns.h"

// A hero's growth by level, quality and stars.
class HeroInfoDM : public HeroInfoColumns {
public:
	HeroInfoDM() = default;
	explicit HeroInfoDM(const engine::Value& row);

	// Null if the hero can't have that many stars.
	Found<HeroInfoStarValuesDM> getSingleStar(int level) const { return star[level]; }
};
