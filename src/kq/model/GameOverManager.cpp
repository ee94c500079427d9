#include "kq/model/GameOverManager.h"

#include "kq/util/SceneManager.h"

#include "host/ZKGameScene.h"

#include "engine/Events.h"

void GameOverManager::listenGameOverQuit(const engine::Scene& fight)
{
	engine::events().listen(
	    ZK_GAME_EVENT_GAME_QUIT, [](const engine::Value&) { replaceScene(); }, 1, fight.life());
}

void GameOverManager::replaceScene()
{
	SceneManager::relpaceScene("SceneMain");
}
