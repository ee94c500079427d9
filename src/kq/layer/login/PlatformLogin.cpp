/*
 * Carries out the steps that sign-ins through stores, QQ, WeChat and Facebook have in common. Each
 * path collects an identity, turns it into a request of InteractLogin and hands that to await().
 * Failures end in giveUp(), which takes the spinner down before it shows the reason. The spinner
 * is shared state: waitForPlatform() watches it to learn whether the wait is over.
 */
#include "kq/layer/login/PlatformLogin.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/interact/InteractLogin.h"
#include "kq/model/DataWarehouse.h"
#include "kq/sdk/SdkManager.h"
#include "vtk/em/EMAccount.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Channels.h"
#include "host/Sdk.h"

#include "engine/Json.h"

using engine::Value;

void PlatformLogin::await(const Request& request)
{
	if (request.send() == Sent::Yes) {
		WaitingBar::create();
	} else {
		giveUp(LocaleGlobal::ConnectBAD);
	}
}

void PlatformLogin::giveUp(std::string_view why)
{
	WaitingBar::CloseWaiting();
	showCommonTip(why);
}

void PlatformLogin::takeStoreAccount(int channel, const std::string& answer)
{
	// Unreadable JSON becomes an empty Value, so it fails the same check as an answer that lacks
	// the account or the password.
	const Value known = engine::readJson(answer).value_or(Value());
	if (!known["account"] || !known["pwd"]) {
		return giveUp(LocaleGlobal::ConnectFail);
	}
	DataWarehouse::getInstance().eMPlatformChannel = channel;
	await(InteractLogin::getInstance().loginAccountCeneral(channel, "", "", known["account"], known["pwd"]));
}

bool PlatformLogin::hasGuest()
{
	const auto guest = DataWarehouse::getInstance().getVisitLoginInfo();
	return !guest.account.empty() && !guest.password.empty();
}

void PlatformLogin::waitForPlatform()
{
	WaitingBar::create();
	// Closing the spinner, as giveUp() does, also ends this poll, so a cancelled sign-in isn't
	// reported again as a timeout.
	poll(
	    1, loginTimeout, [] { return !WaitingBar::isUp(); }, [] { giveUp(LocaleGlobal::LOGIN_TIMEOUT); });
}

bool PlatformLogin::takeAccount(int platform)
{
	const std::string openId = Sdk::getOpenId();
	// A poll calls this repeatedly; no open id yet means that it has to ask again.
	if (openId.empty()) {
		return false;
	}
	const bool isQQ = platform == Sdk::ePlatform_QQ;
	const Value user = Value::record({{"open_id", openId}, {"token", Sdk::getToken()}, {"loginType", isQQ ? 1 : 2}});
	const int channel = SdkManager::getInstance().getEMPlatformChannel();
	DataWarehouse& hub = DataWarehouse::getInstance();
	hub.em_account = isQQ ? EMAccount::QQ : EMAccount::WEIXIN;
	hub.eMPlatformChannel = channel;
	// The reverse of takeStoreAccount(): here the identity is filled in and the game account stays
	// empty.
	await(InteractLogin::getInstance().loginAccountCeneral(channel, openId, engine::writeJson(user), "", ""));
	return true;
}

void PlatformLogin::loginFacebook(const std::string& permissions)
{
	waitForPlatform();
	// The callback uses this layer and may come after the player has left it, so it is bound to
	// the layer's life.
	SocialNetwork::getInstance().login(
	    permissions, whileAlive(life(), [this](int result, const std::string&) { cbFacebookLogin(result); }));
}

void PlatformLogin::cbFacebookLogin(int result)
{
	const SocialNetwork& network = SocialNetwork::getInstance();
	const std::string user = network.getUserID();
	const std::string token = network.getAccessToken();
	if (result != 0 || user.empty() || token.empty()) {
		return giveUp(LocaleGlobal::LOGIN_CANCEL);
	}
	// A guest's account gets the Facebook user attached. Otherwise the user signs in to the
	// account he has.
	if (hasGuest()) {
		const std::string guest = DataWarehouse::getInstance().getVisitLoginInfo().account;
		await(InteractLogin::getInstance().bindingAccountFacebook(guest, user, token));
	} else {
		loginBoundAccount();
	}
}

void PlatformLogin::loginBoundAccount()
{
	const SocialNetwork& network = SocialNetwork::getInstance();
	await(InteractLogin::getInstance().loginAccountFacebook(network.getUserID(), network.getAccessToken()));
}
