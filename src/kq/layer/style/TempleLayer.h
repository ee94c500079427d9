#pragma once

#include "kq/layer/Layer.h"

#include <cstdint>

// The base of the hero temple's full screens, which show how many tickets the player has for its fights.
class TempleLayer : public Layer {
protected:
	// Keeps the label "T_TextTime" up to date. A layout can also have a label "T_TextTime_0" in a panel "BlackBG2" for
	// the time until the next ticket.
	void watchTickets();

private:
	void waitForTicket();
	void showTime();

	// When the server gives the next ticket; 0 if nothing is to come, or if it has been asked.
	std::int64_t nextTicket = 0;
};
