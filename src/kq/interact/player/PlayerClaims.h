#pragma once

#include "kq/interact/player/CurrentPlayer.h"
#include "vtk/Packing.h"

#include <map>
#include <set>
#include <vector>

namespace packed {
struct Charge;
struct LevelPack;
struct State;
} // namespace packed

// The gifts and purchases of the player: what waits to be taken, and what is taken already.
class PlayerClaims : public virtual CurrentPlayer {
public:
	// The states of a gift.
	static constexpr int NOT_DUE = 0;
	static constexpr int WAITING = 1;
	static constexpr int TAKEN = 2;

	// The gifts for reaching a level, in the order of the design table.
	std::vector<packed::Entry<packed::LevelPack>> getLevelrewardsInfos() const;
	// The state of the gift for being online for so many minutes.
	int getOnlinePackState(int minutes) const;
	// Whether the player has been online for long enough to take the next gift for it.
	bool isOnlinePackDue() const;
	// Has to be called when the player has taken a gift for being online, so that the time goes on.
	void passOnlinePack();
	// On how many days of this month the player has signed in.
	int getSignedDays() const;
	// The gifts of the first days, numbered by the day.
	std::vector<packed::Entry<packed::State>> getSevenDaysrewardsInfos() const;
	// The fund of the first seven days, numbered by the day. Empty if the player has not bought it.
	std::vector<packed::Entry<packed::State>> getSevenFoundrewardsInfos() const;

	// Whether the player has bought the gift of a VIP level, from level 0 on.
	std::map<int, bool> getVipGiftBoughts() const;
	// Purchases with real money, by the product's number in the list of products.
	std::map<int, packed::Charge> getChargeItemRecordDMs() const;

	// The ids of the rewards that the player has taken for the sum of all purchases with real money.
	std::set<int> getGrandTotalChargeRecords() const;
	// The ids of the heroes whom the player has got for money spent on recruiting.
	std::set<int> getBlessHeroRecords() const;

protected:
	// Has to be called once a second. The time stops at each gift until the player has taken it.
	void countOnlineTime();
};
