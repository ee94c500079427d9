#include "kq/model/DataWarehouse.h"

#include "api/EventProtocol.h"
#include "kq/scene/SceneLoading.h"
#include "kq/util/Screens.h"
#include "vtk/em/EMAccount.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Events.h"
#include "engine/Input.h"
#include "engine/Keyring.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Store.h"

using engine::director;
using engine::keyring;
using engine::store;

namespace {

void remember(const char* key, const DataWarehouse::Given& value)
{
	if (value) {
		store().set(key, *value);
	}
}

void rememberSecret(const char* key, const DataWarehouse::Given& value)
{
	if (value) {
		keyring().set(key, *value);
		store().remove(key);
	}
}

// One that an earlier version left among the ordinary settings moves to where it belongs.
std::string secret(const char* key)
{
	if (const std::string open = store().text(key); !open.empty()) {
		keyring().set(key, open);
		store().remove(key);
	}
	return keyring().text(key);
}

} // namespace

DataWarehouse& DataWarehouse::getInstance()
{
	return engine::single<DataWarehouse>();
}

DataWarehouse::DataWarehouse() : em_account(EMAccount::VELMIC) {}

void DataWarehouse::setLoginInfo(const Given& account, const Given& password, const Given& serverId, const Given& kind)
{
	remember("RememberAccout", account);
	rememberSecret("RememberPassWords", password);
	remember("RememberServiceID", serverId);
	remember("RememberEmAccount", kind);
}

DataWarehouse::LoginInfo DataWarehouse::getLoginInfo() const
{
	return {store().text("RememberAccout"), secret("RememberPassWords"), store().text("RememberServiceID"),
	        store().text("RememberEmAccount")};
}

void DataWarehouse::setGavrelLonginInfo(const Given& pid, const Given& uid)
{
	remember("GavrelPid", pid);
	remember("GavrelUid", uid);
}

DataWarehouse::PlatformUser DataWarehouse::getGavrelLonginInfo() const
{
	return {store().text("GavrelPid"), store().text("GavrelUid")};
}

void DataWarehouse::setVisitLoginInfo(const Given& account, const Given& password)
{
	remember("VisitAccout", account);
	rememberSecret("VisitPassWords", password);
}

DataWarehouse::Guest DataWarehouse::getVisitLoginInfo() const
{
	return {store().text("VisitAccout"), secret("VisitPassWords")};
}

void DataWarehouse::takeServers(const Event& answer)
{
	ServiceInfos = answer["servers"];
	account_type = static_cast<int>(answer["account_type"].integer());
}

void DataWarehouse::registWiget(engine::Node& widget, const std::string& key)
{
	widgets[key] = {&widget, widget.life()};
}

engine::Node* DataWarehouse::findWiget(const std::string& key) const
{
	const auto registered = widgets.find(key);
	return registered != widgets.end() && registered->second.life ? registered->second.widget : nullptr;
}

void DataWarehouse::showNotice(engine::Node* parent, std::function<void()> onClose)
{
	constexpr int window = 98;
	if (engine::Node* const place = parent ? parent : director().runningScene()) {
		place->addChild(createScreen("NoticeLayer", std::move(onClose)), window);
	}
}

void DataWarehouse::showLoading(ZKGameScene& scene)
{
	const auto overlay = engine::make<SceneLoadingWithTip>();
	const auto move = whileAlive(scene.life(), [bar = overlay.get(), &scene](const engine::Value&) {
		bar->UpdateLoadingBar(scene.getLoadingPercent());
		director().drawNotificationNode();
	});
	engine::events().listen(ZK_GAME_EVENT_LOADING_PERCENT, move, 1, overlay->life());
	director().setNotificationNode(overlay);
	director().drawNotificationNode();
}

void DataWarehouse::removeLoading()
{
	director().setNotificationNode(nullptr);
}

void DataWarehouse::addHomeListener(const engine::Scene& scene)
{
	homeListener = engine::input().listenKey(scene, [](engine::Key key) {
		if (key == engine::Key::Home) {
			engine::log("the home key was pressed in a fight");
		}
	});
}

void DataWarehouse::removeHomeListener()
{
	removeLoading();
	engine::input().remove(homeListener);
}
