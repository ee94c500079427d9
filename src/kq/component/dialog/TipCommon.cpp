/*
 * Puts short-lived nodes on the running scene: a toast and a fading cover. Each runs one sequence
 * of actions whose last step removes the node again, so callers have nothing to clean up.
 */
#include "kq/component/dialog/TipCommon.h"

#include "kq/model/SoundManager.h"
#include "kq/util/EventManager.h"

#include "host/ZKGameDataCache.h"

#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Widget.h"

void showCommonTip(std::string_view text)
{
	constexpr int z = 102;
	engine::Scene* const scene = engine::director().runningScene();
	if (!scene) {
		return;
	}
	SoundManager::getInstance().playEffect("ui_common_alert");
	const auto root = ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/TipsUi_Heros.json");
	// The toast lies above the screen but must not catch its taps.
	root->setTouchEnabled(false);
	engine::control(*root, "T_Tips").setText(std::string(text));
	engine::Node& panel = engine::control(*root, "T_Panel_Tips");
	// The sequence lasts 0.9 seconds. It holds a plain pointer, because a shared one would let the
	// toast own itself through its panel's action.
	panel.run(engine::sequence(engine::moveBy(0.3, {0, 40}), engine::wait(0.4), engine::fadeOut(0.2),
	                           engine::call([toast = root.get()] { toast->removeFromParent(); })));
	scene->addChild(root, z);
}

void showTransitionFade(std::function<void()> change)
{
	constexpr int z = 98;
	engine::Scene* const scene = engine::director().runningScene();
	// Without a scene `change` isn't called and no event is sent.
	if (!scene) {
		return;
	}
	const auto cover = engine::make<engine::ColorLayer>(engine::Color{1, 1, 1}, 0);
	const auto clear = [cover = cover.get()] {
		cover->removeFromParent();
		EventManager::getInstance().dispatchEvent({EventManager::LAYER_TRANSITION_END});
	};
	// The change runs after 0.1 seconds, when the cover is opaque. The event follows about 0.1
	// seconds later, after the cover has been removed.
	cover->run(engine::sequence(engine::fadeIn(0.1), engine::call(engine::input().asPartOfTap(std::move(change))),
	                            engine::fadeOut(0.1), engine::call(clear)));
	scene->addChild(cover, z);
}
