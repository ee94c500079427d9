#pragma once

#include "engine/Value.h"
#include "practice/FightRecord.h"
#include "practice/Item.h"
#include "practice/PlayerData.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace practice {

// A delivery to the reward mailbox.
struct Mail {
	int id = 0;
	int em_reward = 0;
	Goods goods;
	std::string description;

	bool operator==(const Mail&) const = default;
};

// The extra property that the latest washing of a worn accessory has replaced. The player can buy it back.
struct WashedAway {
	int wear = 0; // 0 if there is none
	int place = 0;
	packed::Extra extra;

	bool operator==(const WashedAway&) const = default;
};

// What a player has done in a trial today.
struct TrialDay {
	// The hardest difficulty that he has ever won, by its id.
	int won = 0;
	int fights = 0;
	int bought = 0;
	// When he can fight again.
	std::int64_t readyAt = 0;

	bool operator==(const TrialDay&) const = default;
};

// Everything that the server keeps of a player. The inherited members are defined in schema/player.list and sent to the
// client: all at the login, and each as a push when it has changed.
struct PlayerRecord : PlayerData {
	std::vector<Mail> mails;
	FightRecord fight;
	WashedAway washedAway;
	// Those who will still come in the current melee.
	int meleeOpponents = 0;
	// Those who hold the cities of today's siege.
	engine::Value siegeDefenders;
	// By the ids of the activities that open the trials.
	std::map<int, TrialDay> trialDays;

	// When the game day ends, 0 before the first login.
	std::int64_t dayEnds = 0;
	// Gives the player everything again that he can do a number of times a day.
	void beginDay();

	struct Push {
		std::string_view name;
		std::vector<engine::Value> values;
	};

	engine::Value toValue(std::int64_t now) const;
	std::vector<Push> changesSince(const PlayerRecord& before, std::int64_t now) const;

	bool operator==(const PlayerRecord&) const = default;
};

} // namespace practice
