#pragma once

#include "kq/interact/player/CurrentPlayer.h"
#include "vtk/Packed.h"

#include <map>
#include <set>
#include <vector>

// The gifts and purchases of the player: what waits to be taken, and what is taken already.
class PlayerClaims : public virtual CurrentPlayer {
public:
	// The states of a gift.
	static constexpr int NOT_DUE = 0;
	static constexpr int WAITING = 1;
	static constexpr int TAKEN = 2;

	// The gifts for reaching a level, in the order of the design table.
	auto getLevelrewardsInfos() const { return unpack<packed::LevelPack>(record().levelPacks_reward, mostGifts); }
	// The state of the gift for being online for so many minutes.
	int getOnlinePackState(double minutes) const;
	// Whether the player has been online for long enough to take the next gift for it.
	bool isOnlinePackDue() const;
	// Has to be called when the player has taken a gift for being online, so that the time goes on.
	void passOnlinePack();
	// The gifts of the first days, numbered by the day.
	auto getSevenDaysrewardsInfos() const { return unpack<packed::State>(record().sevenDayPacks_reward, mostGifts); }
	// The fund of the first seven days, numbered by the day. Empty if the player has not bought it.
	std::vector<packed::Entry<packed::State>> getSevenFoundrewardsInfos() const;

	// Whether the player has bought the gift of a VIP level, from level 0 on.
	std::map<int, bool> getVipGiftBoughts() const;
	// Purchases with real money, by the product's number in the list of products.
	std::map<int, packed::Charge> getChargeItemRecordDMs() const;

	// The ids of the rewards that the player has taken for the sum of all purchases with real money.
	auto getGrandTotalChargeRecords() const { return unpackIds<packed::Id>(record().drawGrandTotalRecord); }
	// The ids of the heroes whom the player has got for money spent on recruiting.
	auto getBlessHeroRecords() const { return unpackIds<packed::HeroId>(record().drawBlessHeroRecord); }

protected:
	// Has to be called once a second. The time stops at each gift until the player has taken it.
	void countOnlineTime();

private:
	static constexpr int mostGifts = 100;
};
