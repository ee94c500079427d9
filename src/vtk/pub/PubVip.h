/*
 * Looks up a reward count from 1 to 5 by EMVip member.
 */
#pragma once

#include "vtk/em/EMVip.h"
#include "vtk/pub/ByMember.h"

struct PubVip {
	static constexpr ByMember<EMVip, 16> star3_reward_count{1, 1, 1, 2, 2, 2, 3, 3, 3, 4, 4, 4, 5, 5, 5, 5};
};
