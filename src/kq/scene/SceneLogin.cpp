/*
 * Signs the player in and leads on to the city or to the choice of a role. Entering the scene
 * shows the start screen and connects to the login server; once connected, an automatic sign-in is
 * laid over the screens. Replies to the ways of signing in run through signedIn(), steered by the
 * Reply registered with each event, and the reply about the player goes to UserLoginResponse(),
 * which picks the next scene. The static methods reach the running scene through the sceneLogin
 * pointer in DataWarehouse.
 */
#include "kq/scene/SceneLogin.h"

#include "kq/component/dialog/WaitingBar.h"
#include "kq/interact/InteractLogin.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Refused.h"
#include "kq/layer/Screens.h"
#include "kq/layer/login/AutomaticLogin.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/BackKey.h"
#include "kq/scene/SceneManager.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Effects.h"
#include "vtk/constant/SocketType.h"
#include "vtk/em/EMAccount.h"
#include "vtk/em/EMError.h"

#include "engine/Director.h"
#include "engine/Sprite.h"

#include <optional>
#include <string>

using engine::Value;

// What a successful reply to one way of signing in changes, besides the list of game servers.
struct SceneLogin::Reply {
	// RememberKind also hands the kind of account to setLoginInfo(); KeepKind skips that call.
	enum Kind { KeepKind, RememberKind };
	// Tells whether the separate visitor login is left alone, overwritten with this account or
	// emptied.
	enum Guest { KeepGuest, RememberGuest, ForgetGuest };

	std::string_view event;
	Kind remembers = RememberKind;
	// The kind of account from now on; none leaves it as it is.
	std::optional<int> kind = std::nullopt;
	Guest guest = KeepGuest;
	// After a refusal the player is back on the start screen.
	bool startsAgain = false;
};

SceneLogin::SceneLogin()
{
	if (const auto picture = engine::spriteFrom("res/UIStudio/UI/loading/Background_1.jpg")) {
		engine::coverWindow(*picture);
		addChild(picture);
	}
	Utils::addEffect(*this, "ui_denglu22", "animation", true);
	Utils::addBackListener(*this);

	using Login = InteractLogin;
	listenTo({Login::LOGIN_LOGINACCOUNTRESPONSE, Reply::KeepKind});
	listenTo({Login::LOGIN_LOGINGUESTRESPONSE, Reply::RememberKind, EMAccount::GUEST, Reply::RememberGuest});
	listenTo({Login::LOGIN_LOGINACCOUNTFACEBOOKRESPONSE, Reply::RememberKind, EMAccount::FACEBOOK});
	listenTo(
	    {Login::LOGIN_BINDINGACCOUNTFACEBOOKRESPONSE, Reply::RememberKind, EMAccount::FACEBOOK, Reply::ForgetGuest});
	listenTo({Login::LOGIN_LOGINACCOUNTGOOGLERESPONSE, Reply::RememberKind, EMAccount::GOOGLE});
	listenTo({Login::LOGIN_BINDINGACCOUNTGOOGLERESPONSE, Reply::RememberKind, EMAccount::GOOGLE});
	listenTo({.event = Login::LOGIN_LOGINACCOUNTCENERALRESPONSE, .startsAgain = true});
	listen(InteractUser::getInstance(), InteractUser::USER_LOGINMETHODTWORESPONSE,
	       [this](const Event& reply) { UserLoginResponse(reply); });
}

void SceneLogin::onEnter()
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	// change() and signIn() do nothing while this pointer is null, so it is set before any screen
	// is shown, and dtor() clears it again.
	hub.sceneLogin = this;
	hub.accountForbiddenListener();
	SoundManager::getInstance().playMusic("adenglu");
	ChangeLoginFuncLayer(START);
	WaitingBar::create(this);
	const Value host = HotConfig::getInstance().values()["host"];
	// The connection may come up after the scene has gone, so the callback is bound to the life of
	// the scene.
	hub.SetConnect(SOCKETTYPE_LOGIN, host["client"].text(), host["url"].text(), host["port"].toInt(),
	               host["retry"].flag(), whileAlive(life(), [this] { onConnectOk(); }));
}

void SceneLogin::dtor()
{
	DataWarehouse::getInstance().sceneLogin = nullptr;
	SoundManager::getInstance().stopMusic();
}

// The news come first, then the player is signed in as the edition does it.
void SceneLogin::onConnectOk()
{
	WaitingBar::CloseWaiting();
	// After a reconnection the earlier sign-in is still there. It is taken off first, so that only
	// one is at work.
	if (automaticLogin) {
		automaticLogin->removeFromParent();
	}
	constexpr int window = 98;
	automaticLogin = engine::make<AutomaticLogin>([this] { ChangeLoginFuncLayer(ACCOUNT); });
	addChild(automaticLogin, window);
	// When beforeNews() returns false, neither the notice nor afterNews() is started from here.
	if (automaticLogin->beforeNews()) {
		// After a reconnection the window goes together with the sign-in that waits for it.
		DataWarehouse::getInstance().showNotice(automaticLogin.get(), [this] { automaticLogin->afterNews(); });
	}
}

void SceneLogin::ChangeLoginFuncLayer(SubScreen screen)
{
	// The automatic sign-in may handle the change of account itself. If it returns true, the
	// current screen stays.
	if (screen == ACCOUNT && automaticLogin && automaticLogin->changeAccount()) {
		return;
	}
	if (CurrentLayer) {
		std::exchange(CurrentLayer, nullptr)->removeFromParent();
	}
	constexpr const char* screens[] = {"LoginLayer", "RegisterLayer", "SwitchAccountLayer"};
	// The array must keep the order of SubScreen, which begins at 1: ACCOUNT is 3, and 3 - 1 gives
	// index 2, the SwitchAccountLayer.
	CurrentLayer = createScreen(screens[screen - START]);
	addChild(CurrentLayer);
}

void SceneLogin::change(SubScreen screen)
{
	if (SceneLogin* const scene = DataWarehouse::getInstance().sceneLogin) {
		scene->ChangeLoginFuncLayer(screen);
	}
}

void SceneLogin::signIn()
{
	SceneLogin* const scene = DataWarehouse::getInstance().sceneLogin;
	// Nothing happens before the first connection has created the automatic sign-in. The account
	// screen is the way out when signInAgain() returns false.
	if (scene && scene->automaticLogin && !scene->automaticLogin->signInAgain()) {
		scene->ChangeLoginFuncLayer(ACCOUNT);
	}
}

void SceneLogin::listenTo(const Reply& reply)
{
	// The reply is captured by value, because the constructor passes temporaries.
	listen(InteractLogin::getInstance(), reply.event, [this, reply](const Event& event) { signedIn(reply, event); });
}

void SceneLogin::signedIn(const Reply& reply, const Event& event)
{
	WaitingBar::CloseWaiting();
	DataWarehouse& hub = DataWarehouse::getInstance();
	// A banned player has been told by accountForbiddenListener.
	if (event["em_error"] == EMError::BLACK_USER) {
		return;
	}
	// This comes before the general check for refusals, so that an account which is already bound
	// leads to a sign-in with it and not to a dialog.
	if (event["em_error"] == EMError::FACEBOOK_ACCOUNT_ALREADY_BINDING) {
		return PlatformLogin::loginBoundAccount();
	}
	if (refused(event, Refusal::Dialog)) {
		if (reply.startsAgain) {
			ChangeLoginFuncLayer(START);
		}
		return;
	}
	const std::string account = event["account"].text();
	const std::string password = event["pwd"].text();
	// A reply without a kind keeps the current one. The value must be set before the kind is
	// passed to setLoginInfo() below.
	hub.em_account = reply.kind.value_or(hub.em_account);
	hub.setLoginInfo(account, password);
	if (reply.remembers == Reply::RememberKind) {
		hub.setLoginInfo({}, {}, {}, std::to_string(hub.em_account));
	}
	if (reply.guest == Reply::RememberGuest) {
		hub.setVisitLoginInfo(account, password);
	} else if (reply.guest == Reply::ForgetGuest) {
		hub.setVisitLoginInfo("", "");
	}
	hub.takeServers(event);
	// The start screen is created anew, after the account and the servers have been taken over.
	ChangeLoginFuncLayer(START);
}

// Without a player record the account has no role on this server yet.
void SceneLogin::UserLoginResponse(const Event& reply)
{
	WaitingBar::CloseWaiting();
	// For a banned player the first condition already decides, so refused() is not called and
	// opens no second dialog. Either way the scene stays and only the game server is left.
	if (reply["em_error"] == EMError::BLACK_USER || refused(reply, Refusal::Dialog)) {
		return DataWarehouse::getInstance().leaveGameServer();
	}
	if (!reply["user"]) {
		SceneManager::relpaceScene("SceneRole");
		return;
	}
	// The record is stored before the scene changes, because SceneMain works with the player from
	// its constructor on.
	InteractUser::getInstance().updateUser(reply["user"]);
	SdkManager::getInstance().setDataStringEnterServer();
	SceneManager::relpaceScene("SceneMain");
}

static const ScreenEntry<SceneLogin> entry("SceneLogin");
