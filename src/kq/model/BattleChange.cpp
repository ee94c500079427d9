/*
 * Compares the player's fight value with the one of the last call and lets a rise float up the
 * screen for a moment. The constructor subscribes to record changes, so the instance has to be
 * created before the first change it should notice. At most one number floats at a time.
 */
#include "kq/model/BattleChange.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/SceneManager.h"

#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Single.h"
#include "engine/Text.h"

#include <algorithm>
#include <utility>

BattleChange& BattleChange::getInstance()
{
	return engine::single<BattleChange>();
}

BattleChange::BattleChange()
{
	InteractUser::getInstance().addEventListener(InteractUser::RECORD_CHANGED, [this] { DoRunAction(); });
}

void BattleChange::DoRunAction()
{
	const InteractUser& player = InteractUser::getInstance();
	// After the animation of a new level, this is called again.
	if (player.isRoleLevelUp || secret) {
		// Leaves before LastValue is touched, so a rise in the meantime isn't lost but is added to
		// the next one shown.
		return;
	}
	const double value = RoleProp::getRoleProperties().fightValue;
	// Both exchanges happen before the check below, so falls, another player's value and rises
	// during a scene change also become the new base. From 1000 to 1250 the rise is 250. At the
	// very first call playerId is empty, which counts as another player, and nothing is shown.
	const double rise = value - std::exchange(LastValue, value);
	const bool isSamePlayer = std::exchange(playerId, player.record().id) == player.record().id;
	if (isSamePlayer && rise > 0 && !SceneManager::isChanging()) {
		show(rise);
	}
}

void BattleChange::hideWhile(engine::Life newSecret)
{
	secret = std::move(newSecret);
}

void BattleChange::show(double rise)
{
	// In sixtieths of a second. Higher numbers stay longer.
	constexpr double shortest = 37;
	constexpr double mostMore = 70;
	// A rise of 20 stays for 57/60 = 0.95 seconds; from 70 on it is 107/60, about 1.8 seconds.
	// That is less than the 2 seconds of the movement, so the number disappears while it still
	// rises.
	const double seconds = (shortest + std::min(rise, mostMore)) / 60;

	EndWork();
	const auto panel = Unit::create("MainScene_CombatNumber", "Panel_All");
	engine::control(*panel, "textfight").setText("+" + engine::numberText(rise));
	panel->setAnchor({0.5, 0.5});
	engine::keepAt(*panel, engine::windowMiddle);
	panel->run(engine::easeOut(engine::moveBy(2, {0, engine::director().windowSize().height / 4}), 3));
	panel->run(engine::sequence(engine::wait(seconds), engine::removeSelf()));
	windows::open(panel, windows::Celebration);
	floating = panel;
	SoundManager::getInstance().playEffect("tishi_fightvalue_up");
}

void BattleChange::EndWork()
{
	// The pointer is weak because the panel also removes itself when its time is up. Then there
	// may be nothing left to lock.
	if (const auto node = floating.lock()) {
		node->removeFromParent();
	}
}
