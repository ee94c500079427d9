/*
 * Connects the game with the aggregator of app stores, from signing in to reports about the role.
 * The first getTessom() in the right edition registers the listeners; a login answer then runs
 * through tessomLoginCallBack() to loginCheck(), which asks the account service and hands its
 * account to PlatformLogin. Whether the login scene exists decides if an answer continues the
 * login or sends the player back to it. Reports use the same stored pointer and need a loaded
 * user.
 */
#include "kq/sdk/SdkManager.h"

#include "kq/component/WaitingBar.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/login/PlatformLogin.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/scene/SceneLogin.h"
#include "kq/util/Time.h"
#include "vtk/em/EMPackage.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Channels.h"

#include "engine/Director.h"
#include "engine/Http.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Text.h"

using engine::Value;

namespace {

// These stores want something else than the others.
constexpr const char* encodesTwice = "com.velmic.kq.yxt";
constexpr const char* wantsMore = "com.velmic.kq.uc";

// Wraps a listener that wants parsed data into one that takes the raw text. Unreadable JSON
// becomes an empty value, so the listener is called in either case.
StoreHub::Listener decoded(std::function<void(const Value&)> listener)
{
	return [listener = std::move(listener)](const std::string& answer) {
		listener(engine::readJson(answer).value_or(Value()));
	};
}

// The aggregator signs somebody in or out while the game is being played.
void backToLogin()
{
	constexpr double moment = 0.3;
	WaitingBar::create();
	// The delayed step is tied to the life of the running scene, so it can be scheduled only if
	// there is one.
	if (const engine::Scene* const scene = engine::director().runningScene()) {
		engine::scheduler().once(
		    moment,
		    [] {
			    WaitingBar::CloseWaiting();
			    DataWarehouse::getInstance().gotoLoagin();
		    },
		    scene->life());
	}
}

std::string textOf(const Value& value)
{
	// Values may hold numbers or text; numbers need formatting, and other kinds are read as text.
	return value.kind() == Value::Kind::Number ? engine::numberText(value.number()) : value.text();
}

std::string zoneName(const User& user)
{
	const std::string& chosen = DataWarehouse::getInstance().serverName;
	return chosen.empty() ? textOf(user.server_id) + LocaleGlobal::SEVICEQU : chosen;
}

} // namespace

StoreHub* SdkManager::getTessom()
{
	// The work is done once, and later calls return the stored pointer. Both listeners are in
	// place before the pointer is handed out, so whoever gets it here can't start a login that
	// nobody hears.
	if (!tessom && eMPackage == EMPackage::TESSOM) {
		tessom = &engine::single<StoreHub>();
		tessom->setInitListener(decoded([](const Value& answer) {
			engine::log("the aggregator of stores is " +
			            std::string(answer["tag"] == "success" ? "ready" : "not ready"));
		}));
		// The listener keeps a pointer to this manager, so the manager must live as long as the
		// hub may call it.
		tessom->setLoginListener(decoded([this](const Value& answer) { tessomLoginCallBack(answer); }));
	}
	return tessom;
}

void SdkManager::tessomLoginCallBack(const Value& answer)
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	const std::string& result = answer["result"].text();
	if (result == "success") {
		// With the login scene open, a success continues the login. Otherwise the player has
		// signed in during play, and the game returns to the login first.
		hub.sceneLogin ? loginCheck(answer) : backToLogin();
	} else if (result == "fail") {
		WaitingBar::CloseWaiting();
	} else if (result == "logout") {
		// The old login is cleared before either way onward, so neither starts with the former
		// player's data.
		hub.setLoginInfo("", "");
		if (hub.sceneLogin) {
			WaitingBar::create();
			tessom->login("login");
		} else {
			backToLogin();
		}
	}
}

// Which account of the game belongs to the store's? The address carries the proof, so nobody may log it.
void SdkManager::loginCheck(const Value& answer)
{
	std::string user = textOf(answer["channelUserId"]);
	// A store that names no user is given the device's two numbers, joined, in place of the id.
	if (user.empty()) {
		user = getIMSI() + getIMEI();
	}
	std::string token = encodeURI(textOf(answer["token"]));
	if (getPackageName() == encodesTwice) {
		// The second pass encodes the percent signs of the first: "+" becomes "%2B" and then
		// "%252B".
		token = encodeURI(token);
	}
	const std::string address = HotConfig::getInstance().values()["host"]["logincheck"].text() +
	                            "?app=" + encodeURI(textOf(answer["productCode"])) +
	                            "&sdk=" + encodeURI(textOf(answer["channelId"])) + "&uin=" + encodeURI(user) +
	                            "&sess=" + token + "&ext=" + std::to_string(eMPlatformChannel);
	const auto known = [this](bool, int, const std::string& account) {
		PlatformLogin::takeStoreAccount(eMPlatformChannel, account);
	};
	// The login scene must exist here, since its life bounds the request. tessomLoginCallBack()
	// has checked that before it calls.
	engine::http().get(address, known, DataWarehouse::getInstance().sceneLogin->life());
}

std::string SdkManager::getDataString() const
{
	const auto& user = InteractUser::getInstance().user;
	if (!user) {
		engine::log("no role to report yet");
		return "";
	}
	const std::string& guild = DataWarehouse::getInstance().guildName;
	Value role = Value::record({{"roleId", textOf(user->id)},
	                            {"roleName", user->name},
	                            {"roleLevel", textOf(user->level)},
	                            {"zoneId", textOf(user->server_id)},
	                            {"zoneName", zoneName(*user)},
	                            {"balance", textOf(user->money)},
	                            {"vip", textOf(user->vip)},
	                            {"partyName", guild.empty() ? "无帮派" : guild}});
	if (getPackageName() == wantsMore) {
		role.set("roleCTime", std::to_string(Utils::getServerTime()));
		role.set("roleLevelMTime", "1000");
	}
	return engine::writeJson(role);
}

void SdkManager::report(const std::string& key)
{
	// getTessom() has to come first: it fills the member tessom, which the call below uses. A text
	// that isn't empty proves that the store and the user both exist.
	const std::string role = getTessom() ? getDataString() : "";
	if (!role.empty()) {
		tessom->report(key, role);
	}
}

void SdkManager::setDataLoginGameRole()
{
	const auto& user = InteractUser::getInstance().user;
	// One store gets the full record through report(), which does its own checks. The others get
	// five separate fields, and these need the store and the user to be tested here.
	if (getPackageName() == wantsMore) {
		report("loginGameRole");
	} else if (getTessom() && user) {
		tessom->reportRole(
		    {textOf(user->id), user->name.text(), textOf(user->level), textOf(user->server_id), zoneName(*user)});
	}
}
