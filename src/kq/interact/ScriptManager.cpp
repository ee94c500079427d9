/*
 * Carries the list of played scripts both ways: regist() reports them from a fight to the server,
 * and completeScripts() hands those in the player's record to the host.
 */
#include "kq/interact/ScriptManager.h"

#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "vtk/packed/Id.h"

#include "host/ZKGameDataCache.h"
#include "host/ZKGameScene.h"

#include "engine/Events.h"

void ScriptManager::regist(const ZKGameScene& fight)
{
	const auto report = [&fight, isReported = false](const engine::Value&) mutable {
		// The first completed script reports all scripts of the fight, so later events must not
		// send them again.
		if (!std::exchange(isReported, true)) {
			for (const int script : fight.getScriptIds()) {
				InteractInfo::getInstance().finishScript(script).send();
			}
		}
	};
	// The callback keeps a reference to the fight and must not outlive it.
	engine::events().listen(ZK_GAME_EVENT_COMPLETE_SCRIPT, report, 1, fight.life());
}

void ScriptManager::completeScripts()
{
	const auto finished = unpackIds<packed::Id>(InteractUser::getInstance().record().script);
	ZKGameDataCache::getInstance().completeScripts({finished.begin(), finished.end()});
}
