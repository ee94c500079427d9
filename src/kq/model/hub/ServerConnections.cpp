#include "kq/model/hub/ServerConnections.h"

#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/TimedBattles.h"
#include "kq/model/ConnectModel.h"
#include "kq/model/GameServers.h"
#include "kq/model/HandlerCache.h"
#include "kq/model/TimeManager.h"
#include "kq/model/hub/CurrentLogin.h"
#include "kq/model/hub/RememberedLogin.h"
#include "kq/rules/GameDay.h"
#include "kq/scene/SceneManager.h"
#include "kq/sdk/Editions.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/EventManager.h"
#include "kq/util/Time.h"
#include "vtk/constant/SocketType.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Slot.h"

#include "host/ZKGameScene.h"

#include "engine/Director.h"
#include "engine/Process.h"
#include "engine/Scheduler.h"
#include "engine/Text.h"

#include <cstdlib>

using engine::Value;

namespace {

// The login scene handles replies to game logins itself. In the game the player is signed in again without noticing.
bool isAtLogin()
{
	return CurrentLogin::getInstance().sceneLogin && !SceneManager::isChanging();
}

bool hasGameDayTurned()
{
	const std::int64_t lastUpdate = TimeManager::getInstance().timeServer;
	return lastUpdate != 0 && Utils::getServerTime() >= Utils::getGameNextDayTime(lastUpdate);
}

// A fight would be lost with its costs and its loot, and so would requests that are sent again after a reconnection.
bool wouldLoseSomething()
{
	return SceneManager::isChanging() || dynamic_cast<ZKGameScene*>(engine::director().runningScene()) ||
	       !HandlerCache::getInstance().isEmpty();
}

// The replies that screens wait for can't come any more.
void stopWaiting()
{
	EventManager::getInstance().dispatchEvent({EventManager::ERROR_NETWORk});
	WaitingBar::CloseWaiting();
}

std::string screenSize()
{
	const auto frame = engine::director().frameSize();
	return frame ? engine::numberText(frame->width) + "x" + engine::numberText(frame->height) : "";
}

// Takes over what has changed on the server while the connection was lost, and makes up for what the lost pushes would
// have started. What the server doesn't send is kept.
void renewRecord(const Value& record)
{
	InteractUser& player = InteractUser::getInstance();
	if (!player.user || player.user->id != record["id"]) {
		return player.updateUser(record);
	}
	const User known = *player.user;
	User& user = *player.user;
	for (const auto& [name, value] : record.fields()) {
		user.set(name, value);
	}
	const auto slots = unpack<packed::Slot>(known.items);
	for (const auto& slot : unpack<packed::Slot>(user.items)) {
		if (slot.number > std::ssize(slots) || !(slot == slots[slot.number - 1])) {
			player.updateItemIndexs.push_back(slot.number);
		}
	}
	if (user.level > known.level) {
		player.pushUpdateLevel(user.level);
	}
	player.announceChange();
}

} // namespace

void ServerConnections::SetConnect(std::string_view type, const std::string& client, const std::string& url, int port,
                                   bool retry, Callback onSuccess, Callback onFailure)
{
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

void ServerConnections::open(std::string_view type, const Server& server)
{
	ConnectModel& connections = ConnectModel::getInstance();
	// A connection that is still open may lead to another server.
	connections.destroyConnect(type);
	connections.initConnect(type, server.client, server.url, server.port, server.retry, server.onSuccess,
	                        server.onFailure);
}

bool ServerConnections::sendGameLogin()
{
	const auto known = RememberedLogin::getLoginInfo();
	if (known.account.empty() || known.password.empty() || known.serverId.empty()) {
		WaitingBar::CloseWaiting();
		return false;
	}
	CurrentLogin& current = CurrentLogin::getInstance();
	const Value kind = sendsPlatformChannel() ? current.eMPlatformChannel : Value(current.em_account);
	current.MyAccount = known.account;
	current.MyPasswords = known.password;
	current.version = GameServers::remembered()["serverVersion"].text();
	current.deviceId = SdkManager::getInstance().getDeviceName();
	current.os = std::to_string(static_cast<int>(engine::director().platform));
	current.screenResolution = screenSize();
	InteractUser::getInstance()
	    .loginMethodTwo(kind, current.MyAccount, current.MyPasswords, current.version, current.deviceId, current.os,
	                    current.screenResolution, std::atoi(known.serverId.c_str()))
	    .send();
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_LOGIN);
	// A question about the connection to the login server is settled, too.
	openQuestion.endLife();
	return true;
}

// Both buttons lead on, so the player can't close the dialog and stay without a connection.
void ServerConnections::insist(const std::string& text, Callback onOk, Callback onCancel)
{
	openQuestion.endLife();
	const engine::Life life = openQuestion.life();
	TipsLayer::show({.title = " ",
	                 .text = text,
	                 .onOk = whileAlive(life, std::move(onOk)),
	                 .onCancel = whileAlive(life, std::move(onCancel)),
	                 .insists = life});
}

void ServerConnections::closeGame()
{
	InteractUser::getInstance().stopHeartBeat();
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	listener_loginRes.endLife();
}

void ServerConnections::leaveGameServer()
{
	closeGame();
	stopWaiting();
	// Connects without showing the news again.
	open(SOCKETTYPE_LOGIN, {login.client, login.url, login.port, login.retry, nullptr, login.onFailure});
}

void ServerConnections::onConnectFail()
{
	closeGame();
	const auto reconnect = [this] { ReConnenct(); };
	if (isAtLogin()) {
		insist(LocaleGlobal::ConnectFail, reconnect, [this] { leaveGameServer(); });
	} else if (hasGameDayTurned() && !wouldLoseSomething()) {
		TimeManager::getInstance().timeServer = 0;
		const auto signInAgain = [this] { gotoLoagin(); };
		insist(LocaleGlobal::ConnectReLogin, signInAgain, signInAgain);
	} else {
		insist(LocaleGlobal::ConnectFail, reconnect, reconnect);
	}
	stopWaiting();
}

void ServerConnections::ReConnenct()
{
	WaitingBar::create();
	closeGame();
	app.onSuccess = [this] { onConnectOk(); };
	app.onFailure = [this] { onConnectFail(); };
	open(SOCKETTYPE_APP, app);
}

void ServerConnections::onConnectOk()
{
	listener_loginRes.endLife();
	if (!sendGameLogin()) {
		gotoLoagin();
	} else if (!isAtLogin()) {
		InteractUser::getInstance().addEventListener(
		    InteractUser::USER_LOGINMETHODTWORESPONSE, [this](const Event& reply) { onLoginAgain(reply); },
		    listener_loginRes.life());
	}
}

void ServerConnections::onLoginAgain(const Event& reply)
{
	if (reply["em_error"] == EMError::SUCCESS) {
		listener_loginRes.endLife();
		// Requests that are sent again are judged by what the server has done already.
		if (reply["user"]) {
			renewRecord(reply["user"]);
		}
		// The activities are no part of the record.
		InteractActivity::getInstance().loadActivityDatas().send();
		TimedBattles::load();
		WaitingBar::CloseWaiting();
		// The pushes that follow the record, such as the guild membership, count as well.
		engine::scheduler().once(0, [] { HandlerCache::getInstance().sendAgain(); });
		return;
	}
	closeGame();
	const auto exit = [this] { ExitGame(); };
	insist(LocaleGlobal::KICK_BY_OUTHER_DEVICE, exit, exit);
}

void ServerConnections::onConnectFail_Login()
{
	const auto reconnect = [this] { ReConnenct_login(); };
	insist(LocaleGlobal::ConnectFail, reconnect, reconnect);
	stopWaiting();
}

void ServerConnections::ReConnenct_login()
{
	WaitingBar::create();
	open(SOCKETTYPE_LOGIN, login);
}

void ServerConnections::gotoLoagin()
{
	closeGame();
	SceneManager::jumpTo("SceneLogin");
}

void ServerConnections::ExitGame()
{
	engine::process().end(0);
}

void ServerConnections::accountForbiddenListener()
{
	const auto tell = [](const Event& push) {
		const std::int64_t end = push["banEndTime"].integer();
		const std::string until =
		    end <= 0 ? LocaleGlobal::forbidden_forever : LocaleGlobal::unforbidden_date(Utils::formatTimeYMDHM(end));
		TipsLayer::show({.title = LocaleGlobal::account_forbiden,
		                 .text = std::string(LocaleGlobal::account_forbiden) + ":" + until,
		                 .insists = engine::Life::endless()});
	};
	listener_forbidden.endLife();
	InteractUser::getInstance().addEventListener(InteractUser::USER_PUSHBLACKUSERINFO, tell, listener_forbidden.life());
}
