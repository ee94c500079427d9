/*
 * Builds the account screen that fits the edition and starts the chosen kind of sign-in. The
 * constructor picks one of three set-ups, each with its own layout and buttons. The form sends an
 * account and password directly, QQ and WeChat are opened through the SDK and then polled, and
 * Facebook goes through the shared steps of PlatformLogin. The requests end in await(), which
 * leaves the spinner up for the reply.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/component/frame/TextForm.h"
#include "kq/interact/InteractLogin.h"
#include "kq/layer/Screens.h"
#include "kq/layer/login/PlatformLogin.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/scene/SceneLogin.h"
#include "kq/sdk/Editions.h"
#include "kq/sdk/Logo.h"
#include "vtk/em/EMAccount.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/Channels.h"
#include "host/Sdk.h"

namespace {

// The account screen, to sign in or to change the account. Depending on the edition it has a form for the game's own
// accounts, or buttons for accounts of other companies.
class SwitchAccountLayer : public PlatformLogin {
public:
	SwitchAccountLayer();

private:
	void addSwitchAccountLayer();
	static void login(const std::string& account, const std::string& password);
	void initMSDK();
	void loginOn(int platform);
	void initIOS_TW();
	void signOut();
};

} // namespace

SwitchAccountLayer::SwitchAccountLayer()
{
	switch (accountsOfEdition()) {
	case Accounts::StorePlatform: initMSDK(); break;
	case Accounts::SocialNetwork: initIOS_TW(); break;
	// Editions that aren't named above get the form for the game's own accounts.
	default: addSwitchAccountLayer();
	}
}

void SwitchAccountLayer::addSwitchAccountLayer()
{
	addLayout("LoginUI_login");
	const auto known = DataWarehouse::getInstance().getLoginInfo();
	engine::EditBox& account = TextForm::addEditBox(control("T_Lo_accountContainer"));
	engine::EditBox& password = TextForm::addEditBox(control("T_Lo_passwardconfirmContainer"), true);
	// The saved login is filled in, so that a returning player can sign in with one tap.
	account.setText(known.account);
	password.setText(known.password);
	onRelease("T_Btn_ReBack", ClickSound::Close, [] { SceneLogin::change(SceneLogin::START); });
	onRelease("T_Btn_register", [] { SceneLogin::change(SceneLogin::REGISTER); });
	// The boxes are captured by reference and read at the tap, so what counts is the text at that
	// moment. They have to exist as long as the button does.
	onRelease("T_Btn_longin", [&account, &password] { login(account.text(), password.text()); });
	TextForm::focusNextOnReturn(account);
	TextForm::tapOnReturn(password, control("T_Btn_longin"));
}

void SwitchAccountLayer::login(const std::string& account, const std::string& password)
{
	using namespace TextForm;
	// The checks run from left to right and stop at the first failure, so at most one problem is
	// handled at a time.
	if (isEmpty(account, LocaleGlobal::NOACCOUNT) || isTooLong(account, PubDesignGlobal::ACCOUNT_MAXLEN) ||
	    isEmpty(password, LocaleGlobal::NOPASSWORD) || isTooLong(password, PubDesignGlobal::PASSWORDS_NAMEMAXLEN)) {
		return;
	}
	const int kind = DataWarehouse::getInstance().em_account;
	await(InteractLogin::getInstance().loginAccount(kind, account, password));
}

void SwitchAccountLayer::initMSDK()
{
	addLayout("LoginUI_TX");
	Utils::changeLogo(control("T_logo"));
	control("T_version number").setText(HotConfig::getInstance().values()["version"].text());
	// This layout gets no handler for its back button, so the button is hidden.
	control("T_Btn_LoBack").setVisible(false);
	onRelease("Button_WeChat", [this] {
		if (Sdk::MSDK_WGIsPlatformInstalled(Sdk::ePlatform_Weixin)) {
			loginOn(Sdk::ePlatform_Weixin);
		} else {
			showCommonTip(LocaleGlobal::WEIXIN_NOT_INSTALL);
		}
	});
	onRelease("Button_QQ", [this] { loginOn(Sdk::ePlatform_QQ); });
}

void SwitchAccountLayer::loginOn(int platform)
{
	WaitingBar::create();
	// What an earlier attempt left behind must go before the new login starts. Otherwise the first
	// poll could take the old open id as a success, or the old "UserCancel" as a cancellation.
	Sdk::setOpenId();
	Sdk::setToken();
	Sdk::setLoginRet();
	Sdk::MSDK_WGLogout();
	Sdk::MSDK_WGLogin(platform);
	const auto hasAnswered = [platform] {
		// Returning true after a cancellation ends the poll, so the timeout doesn't report a
		// second failure. Without a cancellation, takeAccount() decides: it returns false until an
		// open id is there.
		if (Sdk::getLoginRet() == "UserCancel") {
			giveUp(LocaleGlobal::LOGIN_CANCEL);
			return true;
		}
		return takeAccount(platform);
	};
	poll(1, loginTimeout, hasAnswered, [] { giveUp(LocaleGlobal::LOGIN_TIMEOUT); });
}

void SwitchAccountLayer::initIOS_TW()
{
	const std::string kind = DataWarehouse::getInstance().getLoginInfo().em_account;
	// The saved kind is a text, so the constants are converted for the comparison. A guest also
	// needs a remembered guest account, and a Facebook user a session that is still open; the
	// saved kind alone isn't enough.
	const bool isGuest = kind == std::to_string(EMAccount::GUEST) && hasGuest();
	const bool isSignedIn = kind == std::to_string(EMAccount::FACEBOOK) && SocialNetwork::getInstance().isLoggedIn();
	addLayout(isGuest ? "LoginUI_Facebook" : "LoginUI_FB&Tourists");
	// One of the two layouts may lack this panel, so the lookup may return null.
	if (engine::Widget* const name = findControl("T_Panel_Name")) {
		name->setVisible(false);
	}
	onRelease("T_Btn_ReBack", ClickSound::Close, [] { SceneLogin::change(SceneLogin::START); });
	onRelease("Button_Facebook", [this, isGuest] {
		loginFacebook(isGuest ? "create_event,create_note,manage_pages,publish_actions,user_about_me,public_profile"
		                      : "public_profile, email");
	});
	// The guest's layout is done here: the buttons for visitors and for signing out are set up for
	// the other one alone.
	if (isGuest) {
		return;
	}
	control("Button_VisitoreLogin").setVisible(!isSignedIn);
	onRelease("Button_VisitoreLogin", ClickSound::None, [] { await(InteractLogin::getInstance().loginGuest()); });
	control("Button_Cancellation").setVisible(isSignedIn);
	onRelease("Button_Cancellation", [this] { signOut(); });
}

void SwitchAccountLayer::signOut()
{
	SocialNetwork::getInstance().logout();
	DataWarehouse::getInstance().setLoginInfo("", "", "", "");
	// The same state that initIOS_TW() gives the buttons when nobody is signed in, so the screen
	// needn't be built again.
	control("Button_VisitoreLogin").setVisible(true);
	control("Button_Cancellation").setVisible(false);
}

static const ScreenEntry<SwitchAccountLayer> entry("SwitchAccountLayer");
