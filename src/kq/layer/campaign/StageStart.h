#pragma once

#include "kq/dm/Found.h"
#include "kq/layer/Layer.h"

class LevelDM;

// The base of screens that start the fight for a stage of the campaign.
class StageStart : public Layer {
protected:
	// The player is told why he can't fight. Null does nothing.
	void startFight(const Found<LevelDM>& stage);
};
