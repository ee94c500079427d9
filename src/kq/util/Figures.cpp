#include "kq/util/Figures.h"

#include "kq/component/TipsWnd.h"
#include "kq/model/DataWarehouse.h"
#include "kq/sdk/SdkManager.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Channels.h"
#include "host/ZKUIDisplayAPI.h"

#include "engine/Input.h"
#include "engine/Json.h"
#include "engine/Log.h"

UIEffect& Utils::addEffect(engine::Node& node, std::string_view effect, std::string_view action, bool loops,
                           bool centred)
{
	const auto added = ZKUIDisplayAPI::createWithName(effect, action, loops);
	if (centred) {
		added->setPosition({node.contentSize().width / 2, node.contentSize().height / 2});
	}
	node.addChild(added);
	return *added;
}

namespace {

void leave(const std::string& answer)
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
			store->exit(leave);
		}
	});
}
