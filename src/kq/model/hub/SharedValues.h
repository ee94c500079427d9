#pragma once

#include <optional>

// Values that screens leave for each other.
class SharedValues {
public:
	// This part of DataWarehouse, for files that DataWarehouse itself needs.
	static SharedValues& getInstance();

	// A merchant has appeared after a fight, and the player hasn't seen him yet. See TipsMerchant.h.
	bool is_hit_superMysteryShop = false;
	// After a lost fight, the city shows how to become stronger.
	bool showFightAdvance = false;

	// The kind of the last fight (EMBeforeFight), or 0. The city opens the screen from which it was started.
	int BeforeFightViewType = 0;
	// The yuanbao that the last duel has brought. The arena shows them once.
	double pvpRewardMoney = 0;
	// The player has followed the main mission into the campaign, so the city doesn't open the campaign after a fight.
	bool isClickMission = true;
	// The page of the campaign's map that the player has chosen, until he follows the main mission again.
	std::optional<int> pageIndex;
	// The hall of the hero temple in which the player has fought last.
	int last_style_id = 1;
	// The damage that the player has done to the castle in his last fight for it. The waiting square shows it.
	double guildFughtDamageValue = 0;
	// The player looks into the bag.
	bool package_opened = false;
	// The city shows the buttons of the guild beside the social button.
	bool societysShow = false;
};
