/*
 * Ties three check boxes to stored settings and a button to leaving the game.
 */
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/DataManager.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/BackKey.h"

#include "engine/Controls.h"

namespace {

// The settings, and the way out of the game.
class SystemSettingLayer : public PopUp {
public:
	SystemSettingLayer();
};

// A tick switches the feature off.
struct Choice {
	const char* box;
	const char* setting;
};

constexpr Choice choices[] = {{"Btn_CloseBGM", "MusicEnable"},
                              {"Btn_CloseFightBGM", "EffectEnable"},
                              {"Btn_HideOtherPlayer", "OtherRoleVisible"}};

SystemSettingLayer::SystemSettingLayer() : PopUp("MainScene_Install", "Panel_Main", "T_Btn_Cancel")
{
	for (const auto& [name, setting] : choices) {
		auto& box = control<engine::CheckBox>(name);
		// The store says what is on and the tick says what is off, so the value is inverted both
		// here and when it is saved. With "MusicEnable" on, the box is empty, and ticking it
		// stores false.
		box.setSelected(!DataManager::getInstance().isOn(setting));
		box.onChange([setting](bool isTicked) {
			// The click is played before the new value is stored, so it still follows the old
			// setting.
			SoundManager::getInstance().playBtnClick();
			DataManager::getInstance().set(setting, !isTicked);
		});
	}
	onRelease("T_Btn_Re_Login", ClickSound::None, Utils::leaveGame);
}

} // namespace

static const ScreenEntry<SystemSettingLayer> entry("SystemSettingLayer");
