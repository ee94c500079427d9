/*
 * Finds skeleton names for the player and for persons, passes changes of figure to the city scene,
 * attaches effects and ties the back key to the store. The city is reached through
 * DataWarehouse::sceneMain, and updates of figures do nothing while that is null. A press of the
 * back key goes to the store, whose answer comes back to leave() as JSON.
 */
#include "kq/util/Figures.h"

#include "kq/component/TipsWnd.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/NpcDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/PubModel.h"
#include "kq/sdk/SdkManager.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Channels.h"
#include "host/ZKGameScene.h"
#include "host/ZKUIDisplayAPI.h"

#include "engine/Input.h"
#include "engine/Json.h"
#include "engine/Log.h"

namespace {

// The user must be loaded, since the pointer is used without a check.
int playerId()
{
	return static_cast<int>(InteractUser::getInstance().user->id.integer());
}

} // namespace

std::string Utils::getRoleSkeleton()
{
	// A costume that PubModel knows wins over the sex. Its lookup fails for an unknown id, and
	// then the plain figure is used.
	const User& user = *InteractUser::getInstance().user;
	if (const auto fashion = PubModel::getInstance().getHeroFashionById(user.usedheroFashion)) {
		return fashion->skeleton.text();
	}
	return user.em_roleType == EMRoleType::FEMALE ? "woman" : "man";
}

std::string Utils::getNpcSkeleton(int id)
{
	const auto npc = PubModel::getInstance().getNpc(id);
	return npc ? npc->skeleton.text() : "";
}

void Utils::updateRole(const std::string& skeleton)
{
	if (ZKGameScene* city = DataWarehouse::getInstance().sceneMain) {
		city->updateRole(playerId(), skeleton);
	}
}

void Utils::roleMorph()
{
	updateRole(getRoleSkeleton());
}

void Utils::updateBeauty(const std::string& skeleton)
{
	if (ZKGameScene* city = DataWarehouse::getInstance().sceneMain) {
		city->updateBeauty(playerId(), skeleton);
	}
}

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

// Only "exit" ends the game at once, and "noProvide" lets our own dialog ask first. Any other
// answer, including one that can't be read as JSON, leaves the game running.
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
	// The listener keeps this plain pointer, so the store must live as long as the scene listens.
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
