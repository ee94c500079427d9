/*
 * Receives the stage changes of the melee, so that TimedBattles learns of them before the base
 * class does.
 */
#pragma once

#include "engine/Single.h"
#include "vtk/interact/AbsInteractMelee.h"

// The messages about the melee.
class InteractMelee : public AbsInteractMelee {
public:
	static InteractMelee& getInstance() { return engine::single<InteractMelee>(); }

	void pushUpdateMeleeStatus(const engine::Value& stage, const engine::Value& nextStageTime) override;
};
