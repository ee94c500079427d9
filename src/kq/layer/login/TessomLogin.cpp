/*
 * Connects the store aggregator's events to the game's login. startTessomLogin() registers two
 * listeners, and decoded() turns the JSON text they receive into a Value. A successful store login
 * is exchanged for a game account by loginCheck() and passed to PlatformLogin, but only in the
 * login scene. Elsewhere a login or logout first leads back to that scene.
 */
#include "kq/layer/login/TessomLogin.h"

#include "kq/component/dialog/WaitingBar.h"
#include "kq/layer/login/PlatformLogin.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/scene/SceneLogin.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Text.h"

#include "host/Channels.h"

#include "engine/Director.h"
#include "engine/Http.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Scheduler.h"

using engine::director;
using engine::Value;
using Utils::textOf;

namespace {

StoreHub::Listener decoded(std::function<void(const Value&)> listener)
{
	return [listener = std::move(listener)](const std::string& answer) {
		// Text that can't be parsed arrives as an empty Value, so the listeners needn't deal with
		// JSON errors.
		listener(engine::readJson(answer).value_or(Value()));
	};
}

void backToLogin()
{
	constexpr double delay = 0.3;
	WaitingBar::create();
	if (const engine::Scene* const scene = director().runningScene()) {
		engine::scheduler().once(
		    delay,
		    [] {
			    WaitingBar::CloseWaiting();
			    // Runs after 0.3 seconds, and only if the scene that was running at the call still
			    // exists.
			    DataWarehouse::getInstance().gotoLoagin();
		    },
		    scene->life());
	}
}

// Asks the account service for the game account that belongs to the store's player. The address contains the player's
// token and is never logged.
void loginCheck(const Value& answer)
{
	const SdkManager& device = SdkManager::getInstance();
	std::string user = textOf(answer["channelUserId"]);
	if (user.empty()) {
		// If the store names no user, the identifiers of the SIM card and the device stand in for
		// one.
		user = device.getIMSI() + device.getIMEI();
	}
	std::string token = device.encodeURI(textOf(answer["token"]));
	// This store expects the token to be encoded twice.
	if (device.getPackageName() == "com.velmic.kq.yxt") {
		// The second pass also encodes the percent signs of the first: "50%" becomes "50%25" and
		// then "50%2525".
		token = device.encodeURI(token);
	}
	const int channel = device.getEMPlatformChannel();
	const std::string address = HotConfig::getInstance().values()["host"]["logincheck"].text() +
	                            "?app=" + device.encodeURI(textOf(answer["productCode"])) +
	                            "&sdk=" + device.encodeURI(textOf(answer["channelId"])) +
	                            "&uin=" + device.encodeURI(user) + "&sess=" + token + "&ext=" + std::to_string(channel);
	// The outcome of the transfer is ignored, because takeStoreAccount() rejects a text without an
	// account and password. The channel is captured, so the one that was sent is also the one that
	// gets stored.
	const auto onAnswer = [channel](bool, int, const std::string& account) {
		PlatformLogin::takeStoreAccount(channel, account);
	};
	engine::http().getSecurely(address, onAnswer, director().runningScene()->life());
}

void tessomInitCallBack(const Value& answer)
{
	engine::log(answer["tag"] == "success" ? "the aggregator of app stores is ready"
	                                       : "the aggregator of app stores has failed to start");
}

void tessomLoginCallBack(const Value& answer)
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	const std::string& result = answer["result"].text();
	if (result == "success") {
		// sceneLogin is set while the login scene is there to take the result.
		hub.sceneLogin ? loginCheck(answer) : backToLogin();
	} else if (result == "fail") {
		WaitingBar::CloseWaiting();
	} else if (result == "logout") {
		// Cleared before either branch, so that the old account can't be used again after the
		// logout.
		hub.setLoginInfo("", "");
		hub.sceneLogin ? SceneLogin::signIn() : backToLogin();
	}
}

} // namespace

void startTessomLogin()
{
	if (StoreHub* const store = SdkManager::getInstance().getTessom()) {
		store->setInitListener(decoded(tessomInitCallBack));
		store->setLoginListener(decoded(tessomLoginCallBack));
	}
}
