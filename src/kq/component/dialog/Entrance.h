#pragma once

#include "kq/layer/Layer.h"

// Somebody makes an entrance: after a burst of light he appears and stays until the player taps.
class Entrance : public Layer {
protected:
	Entrance();

	// Shows him, in the layout "TipsRecruit_Hero". Called once, when the burst has ended.
	virtual void ShowAnimation2() = 0;

private:
	bool isShown = false;
};
