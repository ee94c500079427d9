#include "kq/rules/Attempts.h"

#include "vtk/packed/EliteAttempts.h"
#include "vtk/pub/PubDesignGlobal.h"

int arenaAttemptsLeft(int fought, int bought)
{
	return PubDesignGlobal::DEAFAULT_PVP_CHALLENGE_TIME + bought - fought;
}

int eliteAttemptsLeft(const packed::EliteAttempts& today)
{
	return PubDesignGlobal::ELITE_PVE_MAX_TIME + today.bought - today.used;
}
