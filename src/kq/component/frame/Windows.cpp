#include "kq/component/frame/Windows.h"

#include "kq/component/dialog/TipCommon.h"

#include "engine/Actions.h"
#include "engine/Director.h"

void windows::open(const engine::NodePtr& screen, int order)
{
	if (engine::Scene* const scene = engine::director().runningScene()) {
		scene->addChild(screen, order);
	}
}

void windows::openOnly(const engine::NodePtr& screen, int order)
{
	engine::Scene* const scene = engine::director().runningScene();
	if (engine::Node* const old = scene ? scene->find(screen->name) : nullptr) {
		old->removeFromParent();
	}
	open(screen, order);
}

void windows::ignoreQuickTaps(engine::Node& dialog)
{
	constexpr double moment = 0.25;
	constexpr int aboveDialog = 1000;
	constexpr int coverTag = 1000;
	if (dialog.childByTag(coverTag)) {
		return;
	}
	const auto cover = engine::make<engine::ColorLayer>(engine::Color{}, 0);
	cover->run(engine::sequence(engine::wait(moment), engine::removeSelf()));
	dialog.addChild(cover, aboveDialog, coverTag);
}

void windows::openCovered(std::function<engine::NodePtr()> create, int order)
{
	showTransitionFade([create = std::move(create), order] { open(create(), order); });
}
