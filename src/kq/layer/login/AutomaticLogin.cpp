/*
 * Signs the player in by the way that belongs to the edition. beforeNews serves the social network
 * edition, and afterNews starts the others after a short delay. A way logs in with kept
 * credentials, asks a platform whose answer comes later, or falls back to chooseAccount.
 * signInAgain and changeAccount use some of the same ways again. They share DataWarehouse, which
 * holds the remembered accounts and the kind of account in use.
 */
#include "kq/layer/login/AutomaticLogin.h"

#include "kq/component/dialog/WaitingBar.h"
#include "kq/interact/InteractLogin.h"
#include "kq/model/DataWarehouse.h"
#include "kq/sdk/Editions.h"
#include "kq/sdk/SdkManager.h"
#include "kq/sdk/calljava.h"
#include "vtk/em/EMAccount.h"
#include "vtk/em/EMPlatformChannel.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Channels.h"
#include "host/Device.h"
#include "host/Sdk.h"

#include "engine/Json.h"

#include <cstdlib>

using engine::Value;

namespace {

// 0 if nobody has signed in on this device yet.
int rememberedKind()
{
	// The kind is kept as text, and atoi turns an empty text into 0.
	return std::atoi(DataWarehouse::getInstance().getLoginInfo().em_account.c_str());
}

} // namespace

AutomaticLogin::AutomaticLogin(std::function<void()> chooseAccount) : chooseAccount(std::move(chooseAccount))
{
	// The callback is tied to this object's life, as the device can still report after the login
	// scene has gone.
	device().onPublisherReport =
	    engine::whileAlive(life(), [this](const std::string& report) { GavrelsdkNotify(report); });
}

bool AutomaticLogin::beforeNews()
{
	if (accountsOfEdition() != Accounts::SocialNetwork) {
		return true;
	}
	switch (rememberedKind()) {
	case EMAccount::FACEBOOK:
		loginFacebook("create_event,create_note,manage_pages,publish_actions,user_about_me");
		return true;
	case EMAccount::GUEST:
		// A guest with kept credentials is logged in and the news stays closed. Without them he
		// falls through and chooses an account, like a player who has never signed in.
		if (withGuestAccount()) {
			return false;
		}
		[[fallthrough]];
	case 0: chooseAccount(); return false;
	default: return true;
	}
}

void AutomaticLogin::afterNews()
{
	switch (accountsOfEdition()) {
	case Accounts::Own: return signIn(1, &AutomaticLogin::withOwnAccount);
	case Accounts::Publisher: return signIn(1, &AutomaticLogin::withPublisher);
	// Nothing is left to do here, since beforeNews has already dealt with this edition.
	case Accounts::SocialNetwork: return;
	case Accounts::StorePlatform: return signIn(0.2, &AutomaticLogin::withKeptAccount);
	case Accounts::FirstAggregator: return signIn(0.2, &AutomaticLogin::withFirstAggregator);
	case Accounts::SecondAggregator: return signIn(0.2, &AutomaticLogin::withSecondAggregator);
	}
}

void AutomaticLogin::signIn(double delay, void (AutomaticLogin::*way)())
{
	WaitingBar::create();
	once(delay, [this, way] {
		// The bar closes before the way runs, because the way may show a waiting bar of its own or
		// the account screen.
		WaitingBar::CloseWaiting();
		(this->*way)();
	});
}

bool AutomaticLogin::signInAgain()
{
	switch (accountsOfEdition()) {
	// The order matters: withGuestAccount sends a login, so it may run only if the remembered kind
	// is the guest. If his credentials are missing, its false sends the player to choose an
	// account.
	case Accounts::SocialNetwork: return rememberedKind() == EMAccount::GUEST && withGuestAccount();
	case Accounts::SecondAggregator: withSecondAggregator(); return true;
	default: return false;
	}
}

bool AutomaticLogin::changeAccount()
{
	switch (accountsOfEdition()) {
	case Accounts::Publisher: openPublisher(calljava::FIRST_LOGIN); return true;
	case Accounts::FirstAggregator: withFirstAggregator(); return true;
	case Accounts::SecondAggregator:
		// After the sign-out the store is asked to sign the player in again.
		waitForPlatform();
		SdkManager::getInstance().getTessom()->logout("logout");
		return true;
	default: return false;
	}
}

// The login server has created the account, and the device may remember it.
bool AutomaticLogin::withGuestAccount()
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	const auto [account, password] = hub.getVisitLoginInfo();
	if (account.empty() || password.empty()) {
		return false;
	}
	// The kind in use changes only once both credentials are known to exist, so a false result
	// leaves DataWarehouse as it was.
	hub.em_account = EMAccount::GUEST;
	await(InteractLogin::getInstance().loginAccount(EMAccount::GUEST, account, password));
	return true;
}

void AutomaticLogin::withOwnAccount()
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	const auto known = hub.getLoginInfo();
	if (known.account.empty() || known.password.empty()) {
		return chooseAccount();
	}
	await(InteractLogin::getInstance().loginAccount(hub.em_account, known.account, known.password));
}

void AutomaticLogin::withPublisher()
{
	switch (rememberedKind()) {
	case EMAccount::GOOGLE: return openPublisher(calljava::GOOGLE_LOGIN);
	case EMAccount::Gavrel: return openPublisher(calljava::PLATFORM_LOGIN);
	case 0:
		// Even with no kind remembered, a guest account may be kept on the device. It is tried
		// first, and the first sign-in screen opens only if there is none.
		if (!withGuestAccount()) {
			openPublisher(calljava::FIRST_LOGIN);
		}
		return;
	// Other players press the start button.
	default: return;
	}
}

void AutomaticLogin::openPublisher(int command)
{
	waitForPlatform();
	calljava::AddTest(command);
}

void AutomaticLogin::GavrelsdkNotify(const std::string& report)
{
	// An unreadable report becomes an empty Value and goes through the checks in sdkInteract like
	// any other.
	const Value result = engine::readJson(report).value_or(Value());
	sdkInteract(result["pid"].text(), result["uid"].text(), result["code"].text());
}

void AutomaticLogin::sdkInteract(const std::string& pid, const std::string& uid, const std::string& code)
{
	// The code is looked at before the missing pid, so a cancelled sign-in that brings no pid is
	// reported as cancelled and not as a failed connection.
	if (code == "-2" || pid.empty()) {
		return giveUp(code == "-2" ? LocaleGlobal::LOGIN_CANCEL : LocaleGlobal::ConnectFail);
	}
	DataWarehouse& hub = DataWarehouse::getInstance();
	// Only for these four is the uid also kept as the login info, with the kind as text, the form
	// that rememberedKind reads. That lets withPublisher open the matching sign-in at the next
	// start.
	if (pid == "10" || pid == "12" || pid == "13" || pid == "14") {
		hub.setLoginInfo(uid, {}, {}, std::to_string(EMAccount::Gavrel));
	}
	hub.setGavrelLonginInfo(pid, uid);
	hub.em_account = EMAccount::Gavrel;
	await(InteractLogin::getInstance().loginAccountCeneral(EMAccount::Gavrel, pid, uid, {}, {}));
}

void AutomaticLogin::withKeptAccount()
{
	const int platform = Sdk::MSDK_WGGetLoginRecord();
	// A missing record and one that isn't marked as successful are treated alike: the player
	// chooses an account.
	if (platform == Sdk::ePlatform_None || Sdk::MSDK_WGGetLoginRecord_flag() != Sdk::eFlag_Succ) {
		return chooseAccount();
	}
	WaitingBar::create();
	Sdk::MSDK_WGLogin(Sdk::ePlatform_None);
	// takeAccount is tried repeatedly for the platform read above. When the time runs out, the
	// waiting bar has to go before the account screen opens.
	poll(
	    1, loginTimeout, [platform] { return takeAccount(platform); },
	    [this] {
		    WaitingBar::CloseWaiting();
		    chooseAccount();
	    });
}

void AutomaticLogin::withFirstAggregator()
{
	const auto onAction = [](int code, const std::string& message) {
		// Any other result just ends the waiting and leaves the player on the login scene.
		if (code != StoreAgent::signedIn) {
			return WaitingBar::CloseWaiting();
		}
		DataWarehouse::getInstance().em_account = EMAccount::VANDREL;
		takeStoreAccount(EMPlatformChannel::VANDREL, message);
	};
	waitForPlatform();
	StoreAgent::UserPlugin* const store = StoreAgent::getInstance()->getUserPlugin();
	// The listener is set before login is called, so that even an immediate answer is heard.
	store->setActionListener(engine::whileAlive(life(), onAction));
	store->login();
}

void AutomaticLogin::withSecondAggregator()
{
	waitForPlatform();
	SdkManager::getInstance().getTessom()->login("login");
}
