#pragma once

#include "kq/layer/Layer.h"

// The base of screens on which the player can congratulate others on important news.
class CongratulatingLayer : public Layer {
protected:
	// Sends the congratulation on the news with this id (LevelAlertDM::is_important). It brings a small gift. Returns
	// whether it was sent; the player is told if he has sent too many today.
	bool congratulate(int id);
};
