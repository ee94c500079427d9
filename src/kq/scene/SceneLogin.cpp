#include "kq/scene/SceneLogin.h"

#include "kq/component/TipCommon.h"
#include "kq/component/WaitingBar.h"
#include "kq/interact/InteractLogin.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Refused.h"
#include "kq/layer/login/AutomaticLogin.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/BackKey.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Effects.h"
#include "kq/util/SceneManager.h"
#include "kq/util/Screens.h"
#include "vtk/constant/SocketType.h"
#include "vtk/em/EMAccount.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKEnum.h"
#include "host/ZKGameDataCache.h"

#include "engine/Sprite.h"

#include <optional>
#include <string>

using engine::Value;

// What the answer to one way of signing in changes, besides the list of servers.
struct SceneLogin::Reply {
	enum Kind { KeepKind, RememberKind };
	enum Guest { KeepGuest, RememberGuest, ForgetGuest };

	std::string_view event;
	Kind remembers = RememberKind;
	// The kind of account from now on; none leaves it as it is.
	std::optional<int> kind = std::nullopt;
	Guest guest = KeepGuest;
	// A refusal leads back to the first screen.
	bool startsAgain = false;
};

SceneLogin::SceneLogin()
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	hub.sceneLogin = this;
	hub.accountForbiddenListener();
	SoundManager::getInstance().playMusic("adenglu");
	const auto background = engine::make<engine::ColorLayer>(engine::Color{0, 0, 0}, 100);
	addChild(background);
	if (const auto picture = engine::spriteFrom("res/UIStudio/UI/loading/Background_1.jpg")) {
		picture->setPosition({contentSize().width / 2, contentSize().height / 2});
		background->addChild(picture);
	}
	Utils::addEffect(*background, "ui_denglu22", "animation", true);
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
	       [this](const Event& answer) { UserLoginResponse(answer); });
}

void SceneLogin::start()
{
	ZKGameDataCache::getInstance().resolutionByStageType(ZK_STAGE_TYPE_MAINLAND);
	const auto scene = engine::make<SceneLogin>();
	SceneManager::jumpTo(scene);
	scene->play();
}

void SceneLogin::change(SubScreen number)
{
	if (SceneLogin* const scene = DataWarehouse::getInstance().sceneLogin) {
		scene->ChangeLoginFuncLayer(number);
	}
}

void SceneLogin::await(const Request& request)
{
	if (request.send() == Sent::Yes) {
		WaitingBar::create();
	} else {
		giveUp(LocaleGlobal::ConnectBAD);
	}
}

void SceneLogin::giveUp(std::string_view why)
{
	WaitingBar::CloseWaiting();
	showCommonTip(why);
}

void SceneLogin::dtor()
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	// Another login scene may have taken its place already.
	if (hub.sceneLogin == this) {
		hub.sceneLogin = nullptr;
		SoundManager::getInstance().stopMusic();
	}
}

void SceneLogin::play()
{
	ChangeLoginFuncLayer(START);
	WaitingBar::create(this);
	const Value host = HotConfig::getInstance().values()["host"];
	DataWarehouse::getInstance().SetConnect(SOCKETTYPE_LOGIN, host["client"].text(), host["url"].text(),
	                                        static_cast<int>(host["port"].integer()), host["retry"].flag(),
	                                        whileAlive(life(), [this] { onConnectOk(); }));
}

// The login server answers: first the news, then the player is signed in as the edition does it.
void SceneLogin::onConnectOk()
{
	WaitingBar::CloseWaiting();
	if (automaticLogin) {
		automaticLogin->removeFromParent();
	}
	constexpr int window = 98;
	automaticLogin = engine::make<AutomaticLogin>();
	addChild(automaticLogin, window);
	if (automaticLogin->beforeNews()) {
		// They go with the sign-in that waits for them.
		DataWarehouse::getInstance().showNotice(automaticLogin.get(), [this] { automaticLogin->afterNews(); });
	}
}

void SceneLogin::ChangeLoginFuncLayer(SubScreen number)
{
	if (number == ACCOUNT && automaticLogin && automaticLogin->changeAccount()) {
		return;
	}
	if (CurrentLayer) {
		std::exchange(CurrentLayer, nullptr)->removeFromParent();
	}
	constexpr const char* screens[] = {"LoginLayer", "RegisterLayer", "SwitchAccountLayer"};
	CurrentLayer = createScreen(screens[number - START]);
	addChild(CurrentLayer);
}

void SceneLogin::listenTo(const Reply& reply)
{
	listen(InteractLogin::getInstance(), reply.event, [this, reply](const Event& answer) { signedIn(reply, answer); });
}

void SceneLogin::signedIn(const Reply& reply, const Event& answer)
{
	WaitingBar::CloseWaiting();
	DataWarehouse& hub = DataWarehouse::getInstance();
	if (answer["em_error"] == EMError::BLACK_USER) {
		return;
	}
	if (refused(answer, Refusal::Dialog)) {
		if (reply.startsAgain) {
			ChangeLoginFuncLayer(START);
		}
		return;
	}
	const std::string account = answer["account"].text();
	const std::string password = answer["pwd"].text();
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
	hub.takeServers(answer);
	ChangeLoginFuncLayer(START);
}

// The game server's answer. Without a record the player has no lord there yet.
void SceneLogin::UserLoginResponse(const Event& answer)
{
	WaitingBar::CloseWaiting();
	if (answer["em_error"] == EMError::BLACK_USER || refused(answer, Refusal::Dialog)) {
		return DataWarehouse::getInstance().onLoginRefused();
	}
	if (!answer["user"]) {
		SceneManager::relpaceScene("SceneRole");
		return;
	}
	InteractUser::getInstance().updateUser(answer["user"]);
	SdkManager::getInstance().setDataStringEnterServer();
	SceneManager::relpaceScene("SceneMain");
}
