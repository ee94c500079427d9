#pragma once

#include "vtk/em/EMHeroGroup.h"

#include <cmath>

struct PubHeroGroup {
	// The bonus of a combination if all partners match the main hero.
	static double rate(int group, double value, double level, double ratio, double partners)
	{
		switch (group) {
		case EMHeroGroup::SAME_QUALITY: return std::floor(value / 0.1 * ratio * (partners + 1) / 2);
		case EMHeroGroup::SAME_COUNTRY:
		case EMHeroGroup::SAME_BUFF:
		case EMHeroGroup::SAME_TYPE: return std::floor(value * (partners + 1) / 2);
		case EMHeroGroup::SAME_LEVEL: return std::floor(value / 10 * (level + 10) * (partners + 1) / 2);
		default: return 0;
		}
	}
};
