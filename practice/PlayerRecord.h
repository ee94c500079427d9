#pragma once

#include "engine/Value.h"
#include "practice/FightRecord.h"
#include "practice/Item.h"
#include "practice/Membership.h"
#include "practice/PlayerData.h"
#include "practice/Storage.h"

#include <cstdint>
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
	// When it disappears. The mailbox sets it.
	std::int64_t expires = 0;

	bool operator==(const Mail&) const = default;
};

// Everything that the server keeps of a player. The inherited members are defined in schema/records.list and sent to
// the client: all at the login, and each as a push when it has changed.
struct PlayerRecord : PlayerData {
	std::vector<Mail> mails;
	FightRecord fight;
	Membership membership;
	// When he last came or left.
	std::int64_t lastOnline = 0;

	// Takes what has been stored out of the values. The rest stays as it is.
	void restore(Storage::Values& values);
	// Stores what differs from the earlier record, or everything.
	void store(Storage& storage, const PlayerRecord* before) const;

	struct Push {
		std::string_view name;
		std::vector<engine::Value> values;
	};

	engine::Value toValue(std::int64_t now) const;
	std::vector<Push> changesSince(const PlayerRecord& before, std::int64_t now) const;

	bool operator==(const PlayerRecord&) const = default;
};

} // namespace practice
