#pragma once

#include "kq/dm/LevelInfoDM.h"
#include "kq/interact/player/CurrentPlayer.h"
#include "vtk/Packed.h"

#include <optional>

// How far the player has come in the campaign, the elite stages and the siege. What has no record yet is all zeros.
class PlayerStages : public virtual CurrentPlayer {
public:
	// Nothing if the player has not played the stage yet.
	std::optional<LevelInfoDM> getLevelInfoDMByLevelId(int chapter, int stage) const;

	// The stars and chests of the campaign's chapters.
	auto getALLlevels() const { return unpack<packed::Chapter>(record().pveRewards); }
	auto getPveRewardsByCopyId(int chapter) const { return unpackAt<packed::Chapter>(record().pveRewards, chapter); }

	// The stars of a chapter's elite stage, and today's attempts at it.
	auto getElitePveById(int chapter) const { return unpackById<packed::Stage>(record().elitePves, chapter); }
	auto getElitePveTimesById(int chapter) const
	{
		return unpackById<packed::EliteAttempts>(record().elitePveTimes, chapter);
	}

	// Today's siege, with the city that is to be fought next.
	auto getSeigeDay() const { return packed::read<packed::SiegeDay>(record().gcldDailyData.text()); }
	// The chests of the siege, one after every third city: 0 until the player has taken it.
	auto getGCLDRewards() const { return unpack<packed::State>(record().gcldGetRewards); }
};
