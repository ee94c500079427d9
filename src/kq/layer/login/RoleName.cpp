/*
 * Lets the player pick or type a name and creates the lord with it. The field starts with a random
 * name from the server, and each use of the random button asks for another. create() checks the
 * name and sends it along with details of the device and the account. Both the answer to that and
 * a late login reply with an existing user lead to enter(), which updates the user and opens the
 * main scene.
 */
#include "kq/component/frame/TextForm.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/HotConfig.h"
#include "kq/scene/SceneManager.h"
#include "kq/sdk/Editions.h"
#include "kq/sdk/SdkManager.h"
#include "kq/sdk/calljava.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Input.h"

#include <cstdlib>

using engine::Value;

namespace {

// The player names his lord, who then enters the city.
class RoleName : public Layer {
public:
	explicit RoleName(int em_roleType);

private:
	void loadName();
	void create();
	void createResponse(const Event& reply);
	// Static, because the listener in the constructor calls it without holding on to the layer.
	static void enter(const Value& user);
	static void countNewPlayer();

	const int em_roleType;
	engine::EditBox& nickname;
};

} // namespace

RoleName::RoleName(int em_roleType)
    : em_roleType(em_roleType),
      nickname(TextForm::addEditBox(engine::control(addLayout("LoginUI_ChooseName"), "T_Lo_accountContainer")))
{
	control("T_Text_Error").setVisible(false);
	onRepeat("T_Btn_Random", [this] { loadName(); });
	onRelease("T_Btn_longin", [this] { create(); });
	TextForm::tapOnReturn(nickname, control("T_Btn_longin"));
	// If the connection was lost before the reply, the lord may exist already.
	listen(InteractUser::getInstance(), InteractUser::USER_LOGINMETHODTWORESPONSE, [](const Event& reply) {
		if (reply["user"]) {
			enter(reply["user"]);
		}
	});
	// After the first fight, the window opens where the player has been tapping, and the name is for good.
	engine::input().showLate(control("T_Btn_longin"));
	loadName();
}

void RoleName::loadName()
{
	const auto show = [this](const Event& reply) {
		// A new suggestion replaces the name in the field, so the error about the former name no
		// longer applies.
		control("T_Text_Error").setVisible(false);
		nickname.setText(reply["random_name"].text());
	};
	// Works without the spinner, as the button can repeat the request while it is held.
	ask(InteractUser::getInstance().loadName(em_roleType), {.onSuccess = show, .showsSpinner = false});
}

void RoleName::create()
{
	control("T_Text_Error").setVisible(false);
	const std::string name = nickname.text();
	if (TextForm::isEmpty(name, LocaleGlobal::NOACCOUNT) ||
	    TextForm::isTooLong(name, PubDesignGlobal::ROLE_NAMEMAXLEN)) {
		return;
	}
	const DataWarehouse& hub = DataWarehouse::getInstance();
	// The kind of account is the platform's channel in one edition and the account type in the
	// others.
	const Value kind = isZh_TX() ? hub.eMPlatformChannel : Value(hub.em_account);
	const bool hasJoystick = HotConfig::getInstance().values()["virtualBoard"].flag();
	const auto answered = [this](const Event& reply) { createResponse(reply); };
	// Success and refusal go to the same handler, and ask() itself stays silent, so that a name
	// already taken can be shown as a text in the form. The server id is stored as text; atoi()
	// turns an empty one into 0.
	ask(InteractUser::getInstance().createUserMethodThree(name, kind, em_roleType, "", hub.deviceId, hub.os,
	                                                      hub.screenResolution, hasJoystick ? 1 : 0,
	                                                      std::atoi(hub.getLoginInfo().serverId.c_str())),
	    {.onSuccess = answered, .onRefusal = answered, .refusal = Refusal::Silence});
}

void RoleName::createResponse(const Event& reply)
{
	// Only a taken name keeps the player here with the error text showing, so that he can try
	// another. Other refusals are left to refused().
	if (reply["em_error"] == EMError::USER_NAME_EXISTS) {
		control("T_Text_Error").setVisible(true);
	} else if (!refused(reply)) {
		enter(reply["user"]);
		SdkManager::getInstance().setDataStringCreaterole();
	}
	countNewPlayer();
}

void RoleName::enter(const Value& user)
{
	// The user is stored before the scene is replaced, so that the main scene starts with his
	// data.
	InteractUser::getInstance().updateUser(user);
	SceneManager::relpaceScene("SceneMain");
}

// For the publishers' advertisements.
void RoleName::countNewPlayer()
{
	SdkManager::getInstance().initGoogleConversionTrackingSDK();
	SdkManager::getInstance().initFaceBookAds();
	if (isZh_TW()) {
		calljava::AddTest(calljava::ADVERTISING);
	}
}

static const ScreenEntry<RoleName, int> entry("RoleName", EMRoleType::FEMALE);
