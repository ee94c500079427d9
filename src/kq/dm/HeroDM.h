#pragma once

#include "kq/dm/HeroColumns.h"

// A hero, a monster or a boss.
class HeroDM : public HeroColumns {
public:
	HeroDM() = default;
	explicit HeroDM(const engine::Value& row);
};
