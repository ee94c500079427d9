#pragma once

// A way to recruit heroes in the tavern (EMRecruit): one draw or ten at once, for coins or for yuanbao.
struct Recruiting {
	// The first one for unknown ways.
	static const Recruiting& of(int em_recruit);

	int em_recruit;
	int count;
	int currency; // an EMProperties
	int price;

	bool isForCoin() const;
	// During some activities, draws for yuanbao only cost so many percent. The screens show fractions, but nobody pays
	// them.
	double priceAt(int percent) const;
	// Single draws are free a few times a day for coins, and always again for yuanbao. After each of them, the next one
	// has to be awaited. `coinDraws` are the free draws for coins that the player has had today.
	int freeDrawsLeft(int coinDraws) const;
};
