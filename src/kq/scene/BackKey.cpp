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

void handleExitAnswer(const std::string& answer)
{
	const auto decoded = engine::readJson(answer);
	const std::string result = decoded ? (*decoded)["result"].text() : "";
	const auto exit = [] { DataWarehouse::getInstance().ExitGame(); };
	if (result == "exit") {
		exit();
	} else if (result == "noProvide") {
		TipsLayer::show({.title = LocaleGlobal::GAME_EXIT, .text = LocaleGlobal::GAME_EXIT_COMFIRM, .onOk = exit});
	}
}

} // namespace

void Utils::addBackListener(engine::Node& scene)
{
	StoreHub* const store = SdkManager::getInstance().getTessom();
	if (!store) {
		return;
	}
	engine::input().listenKey(scene, [store](engine::Key key) {
		engine::log("[key_return]keycode=" + std::to_string(static_cast<int>(key)));
		if (key == engine::Key::Back) {
			store->exit(handleExitAnswer);
		}
	});
}
