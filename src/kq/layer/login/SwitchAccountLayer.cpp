#include "kq/layer/login/SwitchAccountLayer.h"

#include "kq/component/WaitingBar.h"
#include "kq/interact/InteractLogin.h"
#include "kq/layer/login/AccountForm.h"
#include "kq/model/DataWarehouse.h"
#include "kq/scene/SceneLogin.h"
#include "kq/util/Screens.h"

SwitchAccountLayer::SwitchAccountLayer()
{
	addSwitchAccountLayer();
}

void SwitchAccountLayer::addSwitchAccountLayer()
{
	addLayout("LoginUI_login");
	const auto known = DataWarehouse::getInstance().getLoginInfo();
	engine::EditBox& account = AccountForm::addEditBox(control("T_Lo_accountContainer"));
	engine::EditBox& password = AccountForm::addEditBox(control("T_Lo_passwardconfirmContainer"), true);
	account.setText(known.account);
	password.setText(known.password);
	onRelease(
	    "T_Btn_ReBack", [] { SceneLogin::change(SceneLogin::START); }, ClickSound::Close);
	onRelease("T_Btn_register", [] { SceneLogin::change(SceneLogin::REGISTER); });
	onRelease("T_Btn_longin", [this, &account, &password] {
		const std::string name = account.text();
		const std::string secret = password.text();
		if (AccountForm::isIncomplete(name, secret) || AccountForm::isTooLong(name, secret)) {
			return;
		}
		InteractLogin::getInstance().loginAccount(DataWarehouse::getInstance().em_account, name, secret);
		WaitingBar::create(this);
	});
}

static const ScreenEntry<SwitchAccountLayer> entry("SwitchAccountLayer");
