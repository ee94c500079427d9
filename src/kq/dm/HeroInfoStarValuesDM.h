#pragma once

#include "kq/dm/HeroInfoStarValuesColumns.h"

// What one star gives a famous general.
class HeroInfoStarValuesDM : public HeroInfoStarValuesColumns {
public:
	explicit HeroInfoStarValuesDM(const engine::Value& row);
};
