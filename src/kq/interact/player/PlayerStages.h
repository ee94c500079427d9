#pragma once

#include "kq/interact/player/CurrentPlayer.h"
#include "vtk/Packing.h"

#include <optional>
#include <vector>

struct LevelInfoDM;

namespace packed {
struct Chapter;
struct EliteAttempts;
struct SiegeDay;
struct Stage;
struct State;
} // namespace packed

// How far the player has come in the campaign, the elite stages and the siege. What has no record yet is all zeros.
class PlayerStages : public virtual CurrentPlayer {
public:
	// Nothing if the player has not played the stage yet.
	std::optional<LevelInfoDM> getLevelInfoDMByLevelId(int chapter, int stage) const;

	// The stars and chests of the campaign's chapters.
	std::vector<packed::Entry<packed::Chapter>> getALLlevels() const;
	packed::Entry<packed::Chapter> getPveRewardsByCopyId(int chapter) const;

	// The stars of a chapter's elite stage, and today's attempts at it.
	packed::Entry<packed::Stage> getElitePveById(int chapter) const;
	packed::Entry<packed::EliteAttempts> getElitePveTimesById(int chapter) const;

	// Today's siege, with the city that is to be fought next.
	packed::SiegeDay getSeigeDay() const;
	// The chests of the siege, one after every third city: 0 until the player has taken it.
	std::vector<packed::Entry<packed::State>> getGCLDRewards() const;
};
