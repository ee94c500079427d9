#pragma once

#include "kq/dm/HeroInfoStarValuesColumns.h"

// The properties that a famous general gains with a star.
class HeroInfoStarValuesDM : public HeroInfoStarValuesColumns {
public:
	HeroInfoStarValuesDM() = default;
	explicit HeroInfoStarValuesDM(const engine::Value& row);
};
