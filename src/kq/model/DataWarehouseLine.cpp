/*
 * Opens the lines to the login and game servers, signs the player in and recovers when a line
 * breaks. SetConnect stores the details of a line in app or login, so that it can be reopened
 * later without the caller. When the game line fails, the player is asked, ReConnenct opens it
 * again, onConnectOk signs in with the remembered login, and onLoginAgain repeats the waiting
 * requests. listener_loginRes holds the one listener for that reply; ending its life unsubscribes
 * it.
 */
#include "kq/model/DataWarehouse.h"

#include "kq/component/TipsWnd.h"
#include "kq/component/WaitingBar.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/ConnectModel.h"
#include "kq/model/GameServers.h"
#include "kq/model/HandlerCache.h"
#include "kq/scene/SceneLogin.h"
#include "kq/sdk/Editions.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/EventManager.h"
#include "kq/util/SceneManager.h"
#include "kq/util/Time.h"
#include "vtk/constant/SocketType.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Director.h"
#include "engine/Process.h"
#include "engine/Text.h"

#include <cstdlib>

using engine::Value;

namespace {

// A question without a way out: both buttons do the same.
void insist(const std::string& text, std::function<void()> act, bool beforeGuide = false)
{
	// Both buttons get the same action, so whatever the player presses, the game goes on with it.
	TipsLayer::show(
	    {.title = " ", .text = text, .onOk = act, .onCancel = act, .beforeGuide = beforeGuide, .insists = true});
}

std::string screenSize()
{
	const auto frame = engine::director().frameSize();
	return frame ? engine::numberText(frame->width) + "x" + engine::numberText(frame->height) : "";
}

} // namespace

void DataWarehouse::SetConnect(std::string_view type, const std::string& client, const std::string& url, int port,
                               bool retry, Call onSuccess, Call onFailure)
{
	// The game line falls back on the silent sign-in and the reconnect question where the caller
	// gives no callback of its own. The login line takes the caller's success callback as it is,
	// even an empty one, and reports failures to onConnectFail_Login.
	if (type == SOCKETTYPE_APP) {
		app = {client,
		       url,
		       port,
		       retry,
		       onSuccess ? onSuccess : [this] { onConnectOk(); },
		       onFailure ? onFailure : [this] { onConnectFail(); }};
		open(type, app);
	} else {
		login = {client, url, port, retry, onSuccess, [this] { onConnectFail_Login(); }};
		open(type, login);
	}
}

// Always a new line: one that is still open may lead to another server.
void DataWarehouse::open(std::string_view type, const Line& line)
{
	ConnectModel& connections = ConnectModel::getInstance();
	// initConnect would keep an existing connection with this name and ignore the new address, so
	// the old one has to go first.
	connections.destroyConnect(type);
	connections.initConnect(type, line.client, line.url, line.port, line.retry, line.onSuccess, line.onFailure);
}

// Returns false, with the waiting bar closed, if the account, password or server is unknown.
// Otherwise the request is on its way, and the caller listens for the reply.
bool DataWarehouse::sendGameLogin()
{
	const LoginInfo known = getLoginInfo();
	if (known.account.empty() || known.password.empty() || known.serverId.empty()) {
		WaitingBar::CloseWaiting();
		return false;
	}
	const Value kind = sendsPlatformChannel() ? eMPlatformChannel : Value(em_account);
	MyAccount = known.account;
	MyPasswords = known.password;
	// The version is that of the remembered server in the current server list, so the list has to
	// be there before the sign-in.
	version = GameServers::remembered()["serverVersion"].text();
	deviceId = SdkManager::getInstance().getDeviceName();
	os = std::to_string(static_cast<int>(engine::director().platform));
	screenResolution = screenSize();
	InteractUser::getInstance()
	    .loginMethodTwo(kind, MyAccount, MyPasswords, version, deviceId, os, screenResolution,
	                    std::atoi(known.serverId.c_str()))
	    .send();
	// From here on the game line does the work, and the login line is no longer needed.
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_LOGIN);
	return true;
}

void DataWarehouse::onLoginRefused()
{
	leaveGame();
	// Without the news, which the player has seen.
	open(SOCKETTYPE_LOGIN, {login.client, login.url, login.port, login.retry, nullptr, login.onFailure});
}

bool DataWarehouse::hasGameDayTurned() const
{
	// Zero means that no server time is known, which counts as the same day. Otherwise the day has
	// turned once the server's clock reaches the start of the game day after timeServer.
	return timeServer != 0 && Utils::getServerTime() >= Utils::getGameNextDayTime(timeServer);
}

void DataWarehouse::leaveGame()
{
	InteractUser::getInstance().stopHeartBeat();
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	listener_loginRes.endLife();
}

void DataWarehouse::onConnectFail()
{
	// Stops the heartbeat and closes the line before the player is asked, so that nothing else
	// happens on it while the question is open.
	leaveGame();
	if (hasGameDayTurned()) {
		// After a new game day a plain reconnect isn't enough, and the player goes through the
		// login scene. The reset keeps the old time from leading there again at the next failure.
		timeServer = 0;
		insist(
		    LocaleGlobal::ConnectReLogin, [this] { gotoLoagin(); }, true);
	} else {
		insist(
		    LocaleGlobal::ConnectFail, [this] { ReConnenct(); }, true);
	}
	EventManager::getInstance().dispatchEvent({EventManager::ERROR_NETWORk});
	WaitingBar::CloseWaiting();
}

void DataWarehouse::ReConnenct()
{
	WaitingBar::create();
	leaveGame();
	// Callbacks given to SetConnect served the first sign-in. From now on the line uses the silent
	// one, also for later failures.
	app.onSuccess = [this] { onConnectOk(); };
	app.onFailure = [this] { onConnectFail(); };
	open(SOCKETTYPE_APP, app);
}

// The line is back: the player is signed in again without a word.
void DataWarehouse::onConnectOk()
{
	// Ends the listener of an earlier attempt, so that one reply isn't handled twice.
	listener_loginRes.endLife();
	if (sendGameLogin()) {
		InteractUser::getInstance().addEventListener(
		    InteractUser::USER_LOGINMETHODTWORESPONSE, [this](const Event& reply) { onLoginAgain(reply["em_error"]); },
		    listener_loginRes.life());
	}
}

void DataWarehouse::onLoginAgain(const Value& em_error)
{
	if (em_error == EMError::SUCCESS) {
		// The listener has done its work; later replies to a sign-in aren't meant for it. Requests
		// are repeated only now, since the server knows the player again.
		listener_loginRes.endLife();
		WaitingBar::CloseWaiting();
		return HandlerCache::getInstance().sendAgain();
	}
	// Any error other than success ends up here, with the same message, and both buttons end the
	// program.
	leaveGame();
	insist(LocaleGlobal::KICK_BY_OUTHER_DEVICE, [this] { ExitGame(); });
}

void DataWarehouse::onConnectFail_Login()
{
	insist(LocaleGlobal::ConnectFail, [this] { ReConnenct_login(); });
	EventManager::getInstance().dispatchEvent({EventManager::ERROR_NETWORk});
}

void DataWarehouse::ReConnenct_login()
{
	WaitingBar::create();
	open(SOCKETTYPE_LOGIN, login);
}

void DataWarehouse::gotoLoagin()
{
	leaveGame();
	SceneLogin::start();
}

void DataWarehouse::ExitGame()
{
	engine::process().end(0);
}

void DataWarehouse::accountForbiddenListener()
{
	const auto tell = [](const Event& push) {
		const std::int64_t end = push["banEndTime"].integer();
		// An end time of 0 or less stands for a ban without end; a positive one is shown as a
		// date.
		const std::string until =
		    end <= 0 ? LocaleGlobal::forbidden_forever : LocaleGlobal::unforbidden_date(Utils::formatTimeYMDHM(end));
		TipsLayer::show({.title = LocaleGlobal::account_forbiden,
		                 .text = std::string(LocaleGlobal::account_forbiden) + ":" + until});
	};
	// Lets this be called again, for instance at each sign-in, without showing the message twice.
	listener_forbidden.endLife();
	InteractUser::getInstance().addEventListener(InteractUser::USER_PUSHBLACKUSERINFO, tell, listener_forbidden.life());
}
