/*
 * Shows the news window and the loading overlay, and logs the home key. The loading overlay is not
 * a child of the scene but the director's notification node, so it has to be taken away with
 * removeLoading().
 */
#include "kq/model/hub/Overlays.h"

#include "kq/component/frame/Windows.h"
#include "kq/scene/SceneLoading.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Input.h"
#include "engine/Log.h"

using engine::director;

void Overlays::showNotice(engine::Node* parent, std::function<void()> onClose)
{
	// With neither a parent nor a running scene nothing is shown, and onClose is never called.
	if (engine::Node* const place = parent ? parent : director().runningScene()) {
		place->addChild(createScreen("NoticeLayer", std::move(onClose)), windows::Window);
	}
}

void Overlays::showLoading(ZKGameScene& scene)
{
	const auto overlay = engine::make<SceneLoadingWithTip>();
	// The lambda holds a bare pointer and a reference. The scene's life guards the one, and the
	// overlay's life, given to listen(), guards the other.
	const auto update = whileAlive(scene.life(), [bar = overlay.get(), &scene](const engine::Value&) {
		bar->UpdateLoadingBar(scene.getLoadingPercent());
		director().drawNotificationNode();
	});
	engine::events().listen(ZK_GAME_EVENT_LOADING_PERCENT, update, 1, overlay->life());
	director().setNotificationNode(overlay);
	director().drawNotificationNode();
}

void Overlays::removeLoading()
{
	director().setNotificationNode(nullptr);
}

void Overlays::addHomeListener(const engine::Scene& scene)
{
	engine::input().listenKey(scene, [](engine::Key key) {
		if (key == engine::Key::Home) {
			engine::log("the home key was pressed in a fight");
		}
	});
}
