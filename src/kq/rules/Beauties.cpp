/*
 * Adds up the design's prices for the next times one by one: with 2 before and 3 more, those of
 * the 3rd, 4th and 5th; for 0 times both sums stay 0.
 */
#include "kq/rules/Beauties.h"

#include "vtk/pub/PubDesignGlobal.h"

LingeringPrice LingeringPrice::of(int before, int times)
{
	LingeringPrice price;
	for (int time = 1; time <= times; ++time) {
		price.coin += PubDesignGlobal::beauty_linger_coin_need(before + time);
		price.gifts += PubDesignGlobal::beauty_linger_gift_need(before + time);
	}
	return price;
}
