#pragma once

#include "kq/layer/Layer.h"

#include <memory>

class LevelDM;

// The base of screens that start the fight for a stage of the campaign.
class StageStart : public Layer {
protected:
	// The player is told why he can't fight. Null does nothing.
	void startFight(const std::shared_ptr<LevelDM>& stage);
};
