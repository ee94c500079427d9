/*
 * Sends a request for each script of a fight once its completion event arrives, and hands the
 * finished scripts of the player's record to the game data cache.
 */
#include "kq/util/ScriptManager.h"

#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "vtk/Packed.h"

#include "host/ZKGameDataCache.h"
#include "host/ZKGameScene.h"

#include "engine/Events.h"

void ScriptManager::regist(const ZKGameScene& fight)
{
	const auto report = [&fight, isReported = false](const engine::Value&) mutable {
		// The flag belongs to this one listener, so a repeated event sends nothing, while the next
		// registered fight starts afresh.
		if (!std::exchange(isReported, true)) {
			for (const int script : fight.getScriptIds()) {
				InteractInfo::getInstance().finishScript(script).send();
			}
		}
	};
	engine::events().listen(ZK_GAME_EVENT_COMPLETE_SCRIPT, report, 1, fight.life());
}

void ScriptManager::completeScripts()
{
	std::vector<int> finished;
	for (const auto& script : unpack<packed::Id>(InteractUser::getInstance().record().script)) {
		// Empty places are 0.
		if (script.id != 0) {
			finished.push_back(script.id);
		}
	}
	ZKGameDataCache::getInstance().completeScripts(std::move(finished));
}
