#pragma once

#include "kq/layer/Layout.h"

// Shows the player's energy and how long it takes until the next point of it. A button sells more.
//
//	Unit::showIn(control("T_Panel_Energy"), engine::make<EnergyPanel>());
class EnergyPanel : public Layout {
public:
	EnergyPanel();

private:
	void updateexploreUIEnergy();
	void onUpdateEnergy();
	void ticker();

	int coolingTime = 0; // in seconds
	// False while the server has not yet told how long the next point takes.
	bool startCountDown = true;
};

// Offers energy for yuanbao to a player who has too little for what he wants to do on this screen.
void OpenRestoreTouch(engine::Node& screen);
