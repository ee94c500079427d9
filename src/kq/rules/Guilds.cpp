/*
 * Values a donation with the design's formulas, one set for coins and one for money. The results
 * fill the fields by position, so their order here must match the declaration in Donation.
 */
#include "kq/rules/Guilds.h"

#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesignGlobal.h"

using Design = PubDesignGlobal;

Donation Donation::of(int em_properties, int amount)
{
	if (em_properties == EMProperties::COIN) {
		return {Design::guild_donate_coin_contribution_get(amount), Design::guild_donate_coin_exp_get(amount),
		        Design::guild_donate_coin_wealth_get(amount), Design::guild_donate_coin_vitality_get(amount)};
	}
	// Whatever isn't coins is valued as money, so callers must not pass other kinds.
	return {Design::guild_donate_money_contribution_get(amount), Design::guild_donate_money_exp_get(amount),
	        Design::guild_donate_money_wealth_get(amount), Design::guild_donate_money_vitality_get(amount)};
}
