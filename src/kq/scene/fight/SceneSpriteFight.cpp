/*
 * Stages a boss fight with the base class's fighters plus a revive dialog. A win is reported
 * first, and the rewards shown are those in the server's reply.
 */
#include "kq/interact/InteractActivity.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/fight/Relive.h"
#include "kq/scene/fight/FightScene.h"
#include "vtk/em/EMBeforeFight.h"

using engine::Value;

namespace {

// The boss from whom elves are rescued.
class SceneSpriteFight : public FightScene {
public:
	explicit SceneSpriteFight(const Value& levels) : FightScene({.em_beforeFight = EMBeforeFight::SEARCH}, levels) {}

private:
	void addFighters() override
	{
		// The base class must do its part here, because this override replaces it; without the
		// call only the dialog would be added.
		FightScene::addFighters();
		addChild(engine::make<Relive>(*this, RoleProp::getRoleProperties()));
	}

	void onWin() override
	{
		report(InteractActivity::getInstance().logActivityElfBoss(true, "sprite"),
		       [this](const Event& reply) { showVictory(reply["rewards"]); });
	}
	// The revive dialog handles defeats.
	void onLose() override {}
};

} // namespace

static const ScreenEntry<SceneSpriteFight, Value> entry("SceneSpriteFight", [] { return Value::list({"elf_1"}); });
