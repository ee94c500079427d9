#include "kq/layer/login/AutomaticLogin.h"

#include "kq/component/WaitingBar.h"
#include "kq/interact/InteractLogin.h"
#include "kq/model/DataWarehouse.h"
#include "kq/scene/SceneLogin.h"

AutomaticLogin::AutomaticLogin(SceneLogin& scene) : scene(scene)
{
	const auto known = DataWarehouse::getInstance().getLoginInfo();
	account = known.account;
	password = known.password;
}

void AutomaticLogin::begin()
{
	WaitingBar::create(&scene);
	once(1, [this] { withOwnAccount(); });
}

void AutomaticLogin::withOwnAccount()
{
	WaitingBar::CloseWaiting();
	if (account.empty() || password.empty()) {
		scene.ChangeLoginFuncLayer(SceneLogin::ACCOUNT);
		return;
	}
	InteractLogin::getInstance().loginAccount(DataWarehouse::getInstance().em_account, account, password);
	WaitingBar::create(&scene);
}
