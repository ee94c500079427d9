#include "kq/layer/login/LoginLayer.h"

#include "kq/component/WaitingBar.h"
#include "kq/layer/login/GameServers.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/SceneLogin.h"
#include "kq/sdk/Editions.h"
#include "kq/util/Labels.h"
#include "kq/util/Screens.h"
#include "vtk/constant/SocketType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Sdk.h"

#include "engine/Timeline.h"

using engine::Value;

LoginLayer::LoginLayer() : layout(addLayout("LoginUI_MainNew"))
{
	Utils::changeLogo(control("T_logo"));
	control("words_CurrentServerName").setText("---------------");
	control("T_words_ServerCondition").setText("-----");
	control("T_version number").setText(" ");
	engine::timelines().play("LoginUI_MainNew.json", "Btn_GameStart");
	onRelease("T_Btn_SwitchingAccount", [] { SceneLogin::change(SceneLogin::ACCOUNT); });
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
	if (listed) {
		showServer();
	}
	onRelease(
	    "T_Btn_login", [this] { start(); }, ClickSound::None);
}

void LoginLayer::showServer()
{
	using namespace GameServers;
	const Value chosen = remembered();
	const Value server = chosen ? chosen : byDefault();
	engine::Widget& name = control("words_CurrentServerName");
	engine::Widget& condition = control("T_words_ServerCondition");
	if (server) {
		const auto [text, color] = conditionOf(server);
		name.setText(nameOf(server, "-"));
		condition.setText(text);
		condition.setTextColor(color);
	} else {
		name.setText("-------------");
		condition.setText("----");
		condition.setTextColor(DataWarehouse::ColorWhite);
	}
	name.setTextColor(DataWarehouse::ColorWhite);
	control("T_Image_New").setVisible(isNewest(server));
	control("ChooseServer").setTextColor(DataWarehouse::ColorOrange);
	control("T_version number").setText(HotConfig::getInstance().values()["version"].text());
	onRelease("Button_264", [this] {
		setLayerVisible(false);
		addChild(createScreen("ServicesLayer"));
	});
}

void LoginLayer::start()
{
	SoundManager::getInstance().playEffect("ui_login_click");
	DataWarehouse& hub = DataWarehouse::getInstance();
	const auto known = hub.getLoginInfo();
	if (known.account.empty() || known.password.empty() || hub.ServiceInfos.size() == 0) {
		return SceneLogin::change(SceneLogin::ACCOUNT);
	}
	Value server = GameServers::remembered();
	if (!server) {
		server = GameServers::byDefault();
		GameServers::remember(server);
	}
	if (const auto refusal = GameServers::refusalOf(server, hub.account_type)) {
		return hub.showCommonTip(*refusal);
	}
	enter(server);
}

void LoginLayer::enter(const Value& chosen)
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	const bool reachable = !chosen["ip"].text().empty() && chosen["port"];
	const Value server = reachable ? chosen : GameServers::byDefault();
	GameServers::remember(server);
	hub.serverCreateTime = chosen["createTime"];
	hub.serverName = server["name"].text();
	hub.SetConnect(SOCKETTYPE_APP, "vel mic", server["ip"].text(), static_cast<int>(server["port"].integer()), false,
	               [] { DataWarehouse::getInstance().sendGameLogin(); });
	WaitingBar::create(&layout);
}

// In the store's editions the player signs in with an account of a social platform, whose name is shown. A tap on it
// signs out.
void LoginLayer::showUserInfo()
{
	if (!isZh_TX()) {
		return;
	}
	onRelease("T_Panel_Name", [this] {
		control("T_Panel_Name").setVisible(false);
		DataWarehouse::getInstance().showCommonTip(LocaleGlobal::LOGOUT_OK);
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
	poll(1, 30, [this] {
		const std::string name = Sdk::getNickName();
		if (name.empty()) {
			return false;
		}
		control("T_Panel_Name").setVisible(true);
		control("Label_Name").setText(name);
		Sdk::resetNickName();
		return true;
	});
}

static const ScreenEntry<LoginLayer> entry("LoginLayer");
