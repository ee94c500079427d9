#include "kq/component/frame/Windows.h"
#include "kq/layer/PopUp.h"
#include "kq/model/hub/SharedValues.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// Tells which level the lord needs for the next main mission, and leads to the places where he gains experience.
class MissionPromotionLayer : public PopUp {
public:
	explicit MissionPromotionLayer(int needLevel) : PopUp("MissionPromotionUI", "Panel_Tips", "T_Btn_Commit")
	{
		control("T_Text_AttentionInfo").setText(LocaleGlobal::tip_mission_level(needLevel));
		control("T_Text_AttentionInfo2").setText(LocaleGlobal::levelUpMethod);
		onRelease("BtnDungeons", [this] {
			// The map opens where the player has left it, and not at the mission.
			SharedValues::getInstance().isClickMission = false;
			Close([] { openWindow("MissionMainLayer"); });
		});
		onRelease("T_Btn_EliteDungeons", [this] { Close([] { openWindow("EliteMissionMainLayer"); }); });
	}
};

} // namespace

static const ScreenEntry<MissionPromotionLayer, int> entry("MissionPromotionLayer", 12);
