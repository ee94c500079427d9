#pragma once

#include <memory>

class HeroDM;

// How often the player holds a hero for the hero temple.
struct CountHeroStyleDM {
	std::shared_ptr<HeroDM> heroDM;
	int count;
	// The number in the package, from 1, which requests use.
	int index;
};
