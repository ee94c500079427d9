/*
 * Works out what remains of limited actions: the design's allowance, plus purchases or VIP extras
 * where they exist, minus what is used. The functions keep no state, so callers pass in the
 * current counts.
 */
#include "kq/rules/Attempts.h"

#include "vtk/packed/EliteAttempts.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/NearestInt.h"

using Design = PubDesignGlobal;

namespace {

int left(std::int64_t allowed, int used)
{
	// Subtracts in 64 bits and narrows only the result. It isn't raised to 0 here: 5 allowed and 6
	// used give -1.
	return engine::nearestInt(allowed - used);
}

} // namespace

int arenaAttemptsLeft(int fought, int bought)
{
	// The constant is widened before the addition, so the sum can't overflow an int.
	return left(std::int64_t{Design::DEAFAULT_PVP_CHALLENGE_TIME} + bought, fought);
}

int eliteAttemptsLeft(const packed::EliteAttempts& today)
{
	return left(std::int64_t{Design::ELITE_PVE_MAX_TIME} + today.bought, today.used);
}

int siegeResetsLeft(int resets)
{
	return left(Design::GCLD_FIGHT_TIME, resets);
}

int freeBossChangesLeft(int changes)
{
	return left(Design::HERO_STYLE_FREE_CHANGE_BOSS_TIME, changes);
}

int freeTrainingsLeft(int trained, double allowedByVip)
{
	// The cast drops fractions, so an extra of 2.9 adds 2.
	return left(Design::GUILD_TIMES_FREE_TRAIN_PET + static_cast<std::int64_t>(allowedByVip), trained);
}

int beastFightsLeft(int fought)
{
	return left(Design::GUILD_FIGHT_PET_MAX_TIME, fought);
}

bool canCongratulate(int congratulated)
{
	constexpr int most = 20;
	return congratulated <= most;
}
