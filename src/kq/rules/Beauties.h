#pragma once

// What it takes to linger with a beauty, who has been visited a number of times before. Each time costs more.
struct LingeringPrice {
	double coin = 0;
	double gifts = 0;

	static LingeringPrice of(int before, int times);
};
