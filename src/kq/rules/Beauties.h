#pragma once

// What it takes to linger with a beauty. Each time costs more than the one before.
struct LingeringPrice {
	double coin = 0;
	double gifts = 0;

	// For so many times, if the player has lingered with her `before` times already.
	static LingeringPrice of(int before, int times);
};
