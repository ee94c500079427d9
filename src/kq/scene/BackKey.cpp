/*
 * Leads the wish to leave the game through a dialog or through the store to exitGame. With a store
 * hub, the store's answer arrives in handleExitAnswer, which exits or shows the client's own
 * dialog. The back key takes the same path through leaveGame.
 */
#include "kq/scene/BackKey.h"

#include "kq/component/dialog/TipsWnd.h"
#include "kq/model/DataWarehouse.h"
#include "kq/sdk/SdkManager.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Channels.h"

#include "engine/Input.h"
#include "engine/Json.h"
#include "engine/Log.h"

namespace {

void exitGame()
{
	// The agent can be null. Its plugins are unloaded before the game exits.
	if (StoreAgent* const agent = StoreAgent::getInstance()) {
		agent->unloadAllPlugins();
	}
	DataWarehouse::getInstance().ExitGame();
}

void askBeforeExit()
{
	TipsLayer::show({.title = LocaleGlobal::GAME_EXIT, .text = LocaleGlobal::GAME_EXIT_COMFIRM, .onOk = exitGame});
}

void handleExitAnswer(const std::string& answer)
{
	const auto decoded = engine::readJson(answer);
	// An unreadable answer becomes an empty result, which like any other unknown one lets the game
	// go on.
	const std::string result = decoded ? (*decoded)["result"].text() : "";
	if (result == "exit") {
		exitGame();
	} else if (result == "noProvide") {
		askBeforeExit();
	}
}

} // namespace

void Utils::leaveGame()
{
	if (StoreHub* const store = SdkManager::getInstance().getTessom()) {
		store->exit(handleExitAnswer);
	} else {
		askBeforeExit();
	}
}

void Utils::addBackListener(engine::Node& scene)
{
	if (!SdkManager::getInstance().getTessom()) {
		return;
	}
	engine::input().listenKey(scene, [](engine::Key key) {
		engine::log("[key_return]keycode=" + std::to_string(static_cast<int>(key)));
		if (key == engine::Key::Back) {
			leaveGame();
		}
	});
}
