#pragma once

#include "kq/dm/HeroInfoColumns.h"

// How a hero grows.
class HeroInfoDM : public HeroInfoColumns {
public:
	explicit HeroInfoDM(const engine::Value& row);

	// Nothing for a hero without that star.
	std::shared_ptr<HeroInfoStarValuesDM> getSingleStar(const engine::Value& level) const { return star[level]; }
};
