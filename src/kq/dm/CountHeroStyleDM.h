#pragma once

#include "kq/dm/Found.h"

class HeroDM;

// How often the player holds a hero for the hero temple.
struct CountHeroStyleDM {
	Found<HeroDM> heroDM;
	int count;
	// The number in the package, from 1, which requests use.
	int index;
};
