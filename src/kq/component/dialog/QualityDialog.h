#pragma once

#include "kq/layer/PopUp.h"

#include <string>
#include <vector>

// A dialog in which the player ticks qualities, to sell or to melt everything that has one of them.
class QualityDialog : public PopUp {
protected:
	// The boxes of the given qualities (EMQuality) are ticked at first. Those without a box, such as white, stay
	// chosen. The buttons make the given sound.
	QualityDialog(const std::string& title, std::vector<engine::Value> chosen, ClickSound sound);

	virtual void commit() = 0;

	// In the order in which the player has chosen them.
	std::vector<engine::Value> qualities;

private:
	void choose(int quality, bool isChosen);
};
