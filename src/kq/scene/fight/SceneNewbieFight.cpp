/*
 * Stages a fight for a single ready-made fighter with overwhelming health, and moves on to the
 * naming screen once it is won. The role type from the screen entry travels through the
 * constructor and decides both the fighter's figure and what that screen receives.
 */
#include "kq/scene/fight/FightScene.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/FightSetup.h"

namespace {

// A new lord fights before he has a name, and can't lose. After his victory he gets it.
class SceneNewbieFight : public FightScene {
public:
	SceneNewbieFight(const engine::Value& levels, int emRole)
	    : FightScene({.isLogged = false, .quitsToCity = false}, levels), emRole(emRole)
	{
		setAutoAttackEnabled(false);
		disableQuitBtn(true);
	}

private:
	void addFighters() override
	{
		constexpr double plenty = 999999;
		// Any number other than FEMALE gives the man, so there is a fighter in each case.
		RoleRecord lord = untrainedLord(LocaleGlobal::MAOXIANZHE, emRole == EMRoleType::FEMALE ? "woman" : "man");
		// The record and its creature both carry health, so the two are raised together.
		lord.hp = lord.levelCreature.hp = plenty;
		lord.disableStates = {31, 32, 34, 35, 36};
		addRole({lord, {}});
	}

	void onWin() override { addChild(createScreen("RoleName", emRole)); }
	void onLose() override {}

	const int emRole;
};

const ScreenEntry<SceneNewbieFight, engine::Value, int> entry(
    "SceneNewbieFight", [] { return engine::Value::list({"NewBee_1"}); }, EMRoleType::MALE);

} // namespace
