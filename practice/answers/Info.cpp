/*
 * Sells life and energy to the player, a limited number of times a day. Both requests hand
 * Player::buy the count so far, the limit, the price and the error for reaching the limit.
 */
#include "practice/Answers.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace practice {

namespace {

const Feature info([](Answers& answer) {
	// Limit and price both depend on these counts, so each day starts again with the full number
	// of purchases and the price for a count of 0.
	answer.eachDay([](Player& player) { player.lifeAddedTimes = player.energyAddedTimes = 0; });
	answer("buyLife", [](Player& player) -> Reply {
		return player.buy({.count = player.lifeAddedTimes,
		                   .most = player.timesAllowed(EmVipRight::buy_life_num),
		                   .price = PubDesignGlobal::money_more_life_by_times(player.lifeAddedTimes),
		                   .refusal = EMError::INFO_BUY_LIFE_MAX_LIMIT},
		                  {{.em_properties = EMProperties::LIFE, .count = PubDesignGlobal::USER_BUY_LIFE}});
	});
	answer("buyEnergy", [](Player& player) -> Reply {
		return player.buy({.count = player.energyAddedTimes,
		                   .most = player.timesAllowed(EmVipRight::buy_energy_num),
		                   .price = PubDesignGlobal::money_more_energy_by_times(player.energyAddedTimes),
		                   .refusal = EMError::INFO_BUY_ENERGY_MAX_LIMIT},
		                  {{.em_properties = EMProperties::ENERGY, .count = PubDesignGlobal::USER_BUY_ENERGY}});
	});
});

} // namespace

} // namespace practice
