/*
 * Shows the registration form, checks the input and creates the account. regist() sends the
 * request only if the name and both passwords pass the checks. RegisterResponse() then saves the
 * new login and the server list and returns to the start screen.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/TextForm.h"
#include "kq/interact/InteractLogin.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/DataWarehouse.h"
#include "kq/scene/SceneLogin.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

using namespace TextForm;

namespace {

// The form for a new account.
class RegisterLayer : public Layer {
public:
	RegisterLayer();

private:
	void regist();
	void RegisterResponse(const Event& reply);

	// Must stay the first of the three: members are initialized in this order, and the initializer
	// of this one adds the layout in which the other two find their containers.
	engine::EditBox& account;
	engine::EditBox& password;
	engine::EditBox& again;
};

} // namespace

RegisterLayer::RegisterLayer()
    : account(addEditBox(engine::control(addLayout("LoginUI_register"), "T_reg_accountContainer"))),
      password(addEditBox(control("T_reg_passwardContainer"), true)),
      again(addEditBox(control("T_reg_PasswordsConfirm"), true))
{
	onRelease("T_Btn_ReBack", ClickSound::Close, [] { SceneLogin::change(SceneLogin::START); });
	onRelease("T_Btn_Otheraccount", [] { SceneLogin::change(SceneLogin::ACCOUNT); });
	onRelease("T_Btn_register", [this] { regist(); });
	focusNextOnReturn(account);
	focusNextOnReturn(password);
	tapOnReturn(again, control("T_Btn_register"));
}

void RegisterLayer::regist()
{
	const std::string name = account.text();
	const std::string secret = password.text();
	// Testing the repeated password is enough. If only the first one is empty, the comparison
	// below fails, and if both are, this check stops them.
	if (isEmpty(name, LocaleGlobal::NOACCOUNT) || isEmpty(again.text(), LocaleGlobal::NOPASSWORD)) {
		return;
	}
	if (secret != again.text()) {
		return TipsLayer::show({.text = LocaleGlobal::NOTEQUALPASSWORD});
	}
	if (isTooLong(name, PubDesignGlobal::ACCOUNT_MAXLEN) || isTooLong(secret, PubDesignGlobal::PASSWORDS_NAMEMAXLEN)) {
		return;
	}
	ask(
	    InteractLogin::getInstance().regist(DataWarehouse::getInstance().em_account, name, secret),
	    [this](const Event& reply) { RegisterResponse(reply); }, Refusal::Dialog);
}

void RegisterLayer::RegisterResponse(const Event& reply)
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	// Takes the account and password from the reply, not from the form.
	hub.setLoginInfo(reply["account"].text(), reply["pwd"].text());
	// Has to happen before the change of screens, because the start screen hides its server panel
	// when the list is empty.
	hub.takeServers(reply);
	SceneLogin::change(SceneLogin::START);
	showCommonTip(LocaleGlobal::register_success);
}

static const ScreenEntry<RegisterLayer> entry("RegisterLayer");
