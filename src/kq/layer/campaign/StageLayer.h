#pragma once

#include "kq/component/dialog/RaidShow.h"
#include "kq/dm/LevelDM.h"
#include "kq/layer/Layer.h"

#include <string_view>

// The base of the screens from which players fight a stage. They show the enemy, what he leaves behind, the goal and
// the player's team. A stage that the player has won with three stars can also be swept, which brings the drops without
// a fight.
class StageLayer : public Layer {
protected:
	// The stars are those of the player; the location (EMDropLocation) is that of the stage's kind.
	StageLayer(std::string_view layout, Found<LevelDM> stage, int stars, int em_dropLocation);

	virtual void fight() = 0;

	// Whether the player has the level that opens the stage, and the life for so many fights. If not, he is told which
	// level that is, or offered more life.
	bool isReady(int fights = 1);
	bool canSweep(int requiredLevel) const;
	void showSwept(const Raid& raid, const Event& reply);

	const Found<LevelDM> stage;
	const int stars;

private:
	void showEnemy();
	void showGoal();
	void refresh();
};
