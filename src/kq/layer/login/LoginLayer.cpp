/*
 * Draws the start screen and leads from it to a connection with a game server. The constructor
 * wires the buttons and fills the server panel, which is filled again when the list of servers
 * closes. A tap on the start button runs start(), which settles on a server and asks whether it
 * refuses the player, and then enter(), which stores the server's details in DataWarehouse and
 * connects. The choice itself is kept by GameServers, so the panel and the start button work from
 * the same remembered server.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/GameServers.h"
#include "kq/model/HotConfig.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/SceneLogin.h"
#include "kq/sdk/Editions.h"
#include "kq/sdk/Logo.h"
#include "vtk/constant/SocketType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Sdk.h"

#include "engine/Timeline.h"

using engine::Value;

namespace {

// The start screen: shows the chosen game server and has the button that enters it.
class LoginLayer : public Layer {
public:
	LoginLayer();

private:
	void dtor() override;
	void UpdateLoginSerVice();
	void chooseServer();
	void start();
	void enter(engine::Value server);
	void showUserInfo();

	engine::Widget& layout;
};

} // namespace

LoginLayer::LoginLayer() : layout(addLayout("LoginUI_MainNew"))
{
	Utils::changeLogo(control("T_logo"));
	control("ChooseServer").setTextColor(DataWarehouse::ColorOrange);
	engine::timelines().play("LoginUI_MainNew.json", "Btn_GameStart");
	// start() plays an effect of its own, so the button has no click sound.
	onRelease("T_Btn_login", ClickSound::None, [this] { start(); });
	onRelease("T_Btn_SwitchingAccount", [] { SceneLogin::change(SceneLogin::ACCOUNT); });
	onRelease("Button_264", [this] { chooseServer(); });
	UpdateLoginSerVice();
	showUserInfo();
}

void LoginLayer::dtor()
{
	engine::timelines().release("LoginUI_MainNew.json");
}

void LoginLayer::UpdateLoginSerVice()
{
	const bool listed = DataWarehouse::getInstance().ServiceInfos.size() > 0;
	control("Panel_CurrentServer").setVisible(listed);
	if (!listed) {
		return;
	}
	const Value remembered = GameServers::remembered();
	// The default is only displayed here. It is start() that remembers it, so opening the screen
	// doesn't change the stored choice.
	const Value server = remembered ? remembered : GameServers::byDefault();
	control("words_CurrentServerName").setText(server ? GameServers::nameOf(server, "-") : "-------------");
	GameServers::conditionOf(server).showOn(control("T_words_ServerCondition"));
	control("T_Image_New").setVisible(GameServers::isNewest(server));
	control("T_version number").setText(HotConfig::getInstance().values()["version"].text());
}

void LoginLayer::chooseServer()
{
	layout.setVisible(false);
	// The layout is hidden, not removed, because the callback fills it again and then shows it
	// when the list closes, whether or not the player chose a server.
	addChild(createScreen("ServicesLayer", [this] {
		UpdateLoginSerVice();
		layout.setVisible(true);
	}));
}

void LoginLayer::start()
{
	SoundManager::getInstance().playEffect("ui_login_click");
	DataWarehouse& hub = DataWarehouse::getInstance();
	const auto known = hub.getLoginInfo();
	// Without a saved account, or with an empty server list, there is nothing to enter yet, so the
	// tap leads to the sign-in instead.
	if (known.account.empty() || known.password.empty() || hub.ServiceInfos.size() == 0) {
		return SceneLogin::signIn();
	}
	Value server = GameServers::remembered();
	if (!server) {
		server = GameServers::byDefault();
		GameServers::remember(server);
	}
	if (const char* const refusal = GameServers::refusalOf(server, hub.account_type)) {
		return showCommonTip(refusal);
	}
	enter(server);
}

void LoginLayer::enter(Value server)
{
	// A server without a usable address, such as one with port 0, gives way to the default. If
	// there is no default either, the tip below ends the attempt.
	if (server["ip"].text().empty() || server["port"].integer() == 0) {
		server = GameServers::byDefault();
		GameServers::remember(server);
	}
	if (!server) {
		return showCommonTip(LocaleGlobal::ServerClosed);
	}
	DataWarehouse& hub = DataWarehouse::getInstance();
	hub.serverCreateTime = server["createTime"];
	hub.serverName = server["name"].text();
	hub.SetConnect(SOCKETTYPE_APP, "vel mic", server["ip"].text(), server["port"].toInt(), false);
	WaitingBar::create(&layout);
}

// Shows the player's name on QQ or WeChat, in the editions that use these accounts. A tap on it signs out.
void LoginLayer::showUserInfo()
{
	if (!isZh_TX()) {
		return;
	}
	onRelease("T_Panel_Name", [this] {
		control("T_Panel_Name").setVisible(false);
		showCommonTip(LocaleGlobal::LOGOUT_OK);
		Sdk::MSDK_WGLogout();
		SceneLogin::change(SceneLogin::ACCOUNT);
	});
	const int platform = Sdk::MSDK_WGGetLoginRecord();
	if (platform == Sdk::ePlatform_QQ) {
		Sdk::MSDK_WGQueryQQMyInfo();
	} else if (platform == Sdk::ePlatform_Weixin) {
		Sdk::MSDK_WGQueryWXMyInfo();
	} else {
		return;
	}
	// The query returns no name; it turns up later in getNickName(). Returning false keeps the
	// poll going, once a second for up to 30 seconds.
	poll(1, 30, [this] {
		const std::string name = Sdk::getNickName();
		if (name.empty()) {
			return false;
		}
		control("T_Panel_Name").setVisible(true);
		control("Label_Name").setText(name);
		// Cleared after use, so that a later poll waits for a new name instead of taking this one.
		Sdk::resetNickName();
		return true;
	});
}

static const ScreenEntry<LoginLayer> entry("LoginLayer");
