/*
 * Takes the player from a fight to the main scene, either at once when the host reports that the
 * player quits, or after a message.
 */
#include "kq/model/GameOverManager.h"

#include "kq/component/dialog/TipsWnd.h"
#include "kq/scene/SceneManager.h"

#include "host/ZKGameScene.h"

#include "engine/Events.h"

#include <utility>

void GameOverManager::listenGameOverQuit(const engine::Scene& fight)
{
	// The listener is bound to the life of the fight's scene, so a quit event after that scene has
	// gone doesn't replace the next one.
	engine::events().listen(
	    ZK_GAME_EVENT_GAME_QUIT, [](const engine::Value&) { replaceScene(); }, 1, fight.life());
}

void GameOverManager::explain(const engine::Scene& fight, std::string text, std::string title)
{
	// Both buttons lead to the city, so no answer leaves the player in a fight that can't go on.
	TipsLayer::show({.title = std::move(title),
	                 .text = std::move(text),
	                 .onOk = replaceScene,
	                 .onCancel = replaceScene,
	                 .insists = fight.life()});
}

void GameOverManager::replaceScene()
{
	SceneManager::relpaceScene("SceneMain");
}
