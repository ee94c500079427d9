#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/util/Effects.h"

#include "engine/Text.h"

namespace {

// Celebrates a new best rank on the ladder, with the yuanbao that it has brought.
class showRewardsLayer : public PopUp {
public:
	explicit showRewardsLayer(double yuanbao) : PopUp("ArenaUI_Record", "Panel_Record", "T_Btn_Commit")
	{
		Utils::addEffect(control("Panel_SpecialEffects"), "ui_lishizuigao", "animation", true);
		control("T_Text_Number").setText(engine::numberText(yuanbao));
	}
};

const ScreenEntry<showRewardsLayer, double> entry("showRewardsLayer", 80);

} // namespace
