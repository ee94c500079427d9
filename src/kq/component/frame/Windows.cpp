/*
 * Adds screens as children of the running scene, at once or from the callback of the transition
 * fade.
 */
#include "kq/component/frame/Windows.h"

#include "kq/component/dialog/TipCommon.h"

#include "engine/Director.h"

void windows::open(const engine::NodePtr& screen, int order)
{
	// Without a running scene the screen isn't shown.
	if (engine::Scene* const scene = engine::director().runningScene()) {
		scene->addChild(screen, order);
	}
}

void windows::openOnly(const engine::NodePtr& screen, int order)
{
	engine::Scene* const scene = engine::director().runningScene();
	// The search has to come before open, or it could find the new screen, which has the same
	// name.
	if (engine::Node* const old = scene ? scene->find(screen->name) : nullptr) {
		old->removeFromParent();
	}
	open(screen, order);
}

void windows::openCovered(std::function<engine::NodePtr()> create, int order)
{
	// The screen is created inside the callback, so its constructor sees the state of that moment.
	showTransitionFade([create = std::move(create), order] { open(create(), order); });
}
