#include "practice/Answers.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/pub/PubDesignGlobal.h"

namespace practice {

namespace {

// Counts the purchase if the player can pay.
Reply buy(Player& player, int& bought, double price, const packed::Item& gain)
{
	const int refusal =
	    player.trade({{.em_properties = EMProperties::MONEY, .count = static_cast<int>(price)}}, {gain});
	bought += refusal ? 0 : 1;
	return refusal;
}

const Feature info([](Answers& answer) {
	answer("buyLife", [](Player& player) -> Reply {
		int& bought = player.lifeAddedTimes;
		if (bought >= player.timesAllowed(EmVipRight::buy_life_num)) {
			return EMError::INFO_BUY_LIFE_MAX_LIMIT;
		}
		return buy(player, bought, PubDesignGlobal::money_more_life_by_times(bought),
		           {.em_properties = EMProperties::LIFE, .count = PubDesignGlobal::USER_BUY_LIFE});
	});
	answer("buyEnergy", [](Player& player) -> Reply {
		int& bought = player.energyAddedTimes;
		if (bought >= player.timesAllowed(EmVipRight::buy_energy_num)) {
			return EMError::INFO_BUY_ENERGY_MAX_LIMIT;
		}
		return buy(player, bought, PubDesignGlobal::money_more_energy_by_times(bought),
		           {.em_properties = EMProperties::ENERGY, .count = PubDesignGlobal::USER_BUY_ENERGY});
	});
});

} // namespace

} // namespace practice
