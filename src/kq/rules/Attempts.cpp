#include "kq/rules/Attempts.h"

#include "vtk/packed/EliteAttempts.h"
#include "vtk/pub/PubDesignGlobal.h"

using Design = PubDesignGlobal;

int arenaAttemptsLeft(int fought, int bought)
{
	return Design::DEAFAULT_PVP_CHALLENGE_TIME + bought - fought;
}

int eliteAttemptsLeft(const packed::EliteAttempts& today)
{
	return Design::ELITE_PVE_MAX_TIME + today.bought - today.used;
}

int siegeResetsLeft(int resets)
{
	return Design::GCLD_FIGHT_TIME - resets;
}

int freeBossChangesLeft(int changes)
{
	return Design::HERO_STYLE_FREE_CHANGE_BOSS_TIME - changes;
}

int freeTrainingsLeft(int trained, double allowedByVip)
{
	return Design::GUILD_TIMES_FREE_TRAIN_PET + static_cast<int>(allowedByVip) - trained;
}

int beastFightsLeft(int fought)
{
	return Design::GUILD_FIGHT_PET_MAX_TIME - fought;
}

bool canCongratulate(int congratulated)
{
	constexpr int most = 20;
	return congratulated <= most;
}
