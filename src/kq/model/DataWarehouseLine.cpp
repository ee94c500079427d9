#include "kq/model/DataWarehouse.h"

#include "kq/component/TipsWnd.h"
#include "kq/component/WaitingBar.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/ConnectModel.h"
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

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Process.h"
#include "engine/Text.h"

#include <algorithm>

using engine::Value;

namespace {

// A question without a way out: both buttons do the same.
void insist(const std::string& text, std::function<void()> act, bool beforeGuide = false)
{
	TipsLayer::show({.title = " ", .text = text, .onOk = act, .onCancel = act, .beforeGuide = beforeGuide});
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
	connections.destroyConnect(type);
	connections.initConnect(type, line.client, line.url, line.port, line.retry, line.onSuccess, line.onFailure);
}

bool DataWarehouse::sendGameLogin()
{
	const LoginInfo known = getLoginInfo();
	if (known.account.empty() || known.password.empty() || known.serverId.empty()) {
		WaitingBar::CloseWaiting();
		return false;
	}
	const int serverId = std::atoi(known.serverId.c_str());
	const auto servers = ServiceInfos.items();
	const auto chosen =
	    std::ranges::find(servers, Value(serverId), [](const Value& server) { return server["server_id"]; });
	const Value version = chosen == servers.end() ? Value("") : (*chosen)["serverVersion"];
	const Value kind = sendsPlatformChannel() ? eMPlatformChannel : Value(em_account);
	const int platform = static_cast<int>(engine::director().platform);
	InteractUser::getInstance().loginMethodTwo(kind, known.account, known.password, version,
	                                           SdkManager::getInstance().getDeviceName(), std::to_string(platform),
	                                           screenSize(), serverId);
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_LOGIN);
	return true;
}

void DataWarehouse::reopenLogin()
{
	open(SOCKETTYPE_LOGIN, {login.client, login.url, login.port, login.retry, nullptr, login.onFailure});
}

bool DataWarehouse::hasGameDayTurned() const
{
	const std::int64_t now = engine::deviceClock().now() + timeOffset;
	return timeServer != 0 && now >= Utils::getGameNextDayTime(timeServer);
}

void DataWarehouse::onConnectFail()
{
	InteractUser::getInstance().stopHeartBeat();
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	forgetLoginAgain();
	if (hasGameDayTurned()) {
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
	InteractUser::getInstance().stopHeartBeat();
	app.onSuccess = [this] { onConnectOk(); };
	app.onFailure = [this] { onConnectFail(); };
	open(SOCKETTYPE_APP, app);
}

// The line is back: the player is signed in again without a word.
void DataWarehouse::onConnectOk()
{
	forgetLoginAgain();
	listener_loginRes = InteractUser::getInstance().addEventListener(
	    InteractUser::USER_LOGINMETHODTWORESPONSE, [this](const Event& reply) { onLoginAgain(reply["em_error"]); });
	if (!sendGameLogin()) {
		forgetLoginAgain();
	}
}

void DataWarehouse::onLoginAgain(const Value& em_error)
{
	forgetLoginAgain();
	if (em_error == EMError::SUCCESS) {
		HandlerCache::getInstance().doByTag(HandlerCache::RE_CONN_FIGHT);
		HandlerCache::getInstance().doByTag(HandlerCache::RE_CONN_FIGHT2);
		WaitingBar::CloseWaiting();
		return;
	}
	WaitingBar::CloseWaiting();
	InteractUser::getInstance().stopHeartBeat();
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	insist(LocaleGlobal::KICK_BY_OUTHER_DEVICE, [this] { ExitGame(); });
}

void DataWarehouse::forgetLoginAgain()
{
	InteractUser::getInstance().removeEventListener(InteractUser::USER_LOGINMETHODTWORESPONSE, listener_loginRes);
	listener_loginRes.clear();
}

void DataWarehouse::onConnectFail_Login()
{
	insist(LocaleGlobal::ConnectFail, [this] { ReConnenct_login(); });
}

void DataWarehouse::ReConnenct_login()
{
	WaitingBar::create();
	open(SOCKETTYPE_LOGIN, login);
}

void DataWarehouse::gotoLoagin()
{
	ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
	InteractUser::getInstance().stopHeartBeat();
	forgetLoginAgain();
	SceneLogin::start();
}

void DataWarehouse::ExitGame()
{
	engine::process().end(0);
}

void DataWarehouse::accountForbiddenListener()
{
	InteractUser& user = InteractUser::getInstance();
	user.removeEventListener(InteractUser::USER_PUSHBLACKUSERINFO, listener_forbidden);
	listener_forbidden = user.addEventListener(InteractUser::USER_PUSHBLACKUSERINFO, [](const Event& push) {
		const std::int64_t end = push["banEndTime"].integer();
		const std::string until =
		    end <= 0 ? LocaleGlobal::forbidden_forever : LocaleGlobal::unforbidden_date(Utils::formatTimeYMDHM(end));
		TipsLayer::show({.title = LocaleGlobal::account_forbiden,
		                 .text = std::string(LocaleGlobal::account_forbiden) + ":" + until});
	});
}
