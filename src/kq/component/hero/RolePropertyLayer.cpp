/*
 * Shows the properties of the player's lord in a panel, registered as the screen
 * "RolePropertyLayer". The constructor listens for changes of the user record and fills the labels
 * once itself; both ways go through update(), which reads the properties afresh. Nine totals come
 * from shownProperty(), and two chances are written as percentages.
 */
#include "kq/component/frame/UnitLayout.h"
#include "kq/component/hero/LordProperties.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMPropType.h"

#include "engine/Text.h"

namespace {

struct Row {
	const char* label;
	int em_propType;
};

constexpr Row rows[] = {
    {"T_lbHP", EMPropType::HP},
    {"T_lbAttack", EMPropType::ATTACK_PHYSICS},
    {"T_lbDefense", EMPropType::DEFENCE_PHYSICS},
    {"T_lbMagicAttack", EMPropType::ATTACK_MAGIC},
    {"T_lbMagicDefense", EMPropType::DEFENCE_MAGIC},
    {"T_lbDouble", EMPropType::SHUANGBEI},
    {"T_lbIgnore", EMPropType::WUSHI},
    {"T_lbExcellent", EMPropType::ZHUOYUE},
    {"T_lbLucky", EMPropType::LUCKY},
};

// A panel with the properties of the player's lord, which follows every change.
class RolePropertyLayer : public UnitLayout {
public:
	RolePropertyLayer() : UnitLayout("RoleUI_Property", "Panel_Property")
	{
		listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { update(); });
		// The listener reports only later changes, so the first values are set here.
		update();
	}

private:
	void update()
	{
		const RolePropertiesVO& lord = RoleProp::getRoleProperties();
		for (const auto& [label, em_propType] : rows) {
			control(label).setText(engine::numberText(shownProperty(lord, em_propType)));
		}
		for (const auto& [label, chance] :
		     {std::pair("T_lbVertigo", EMPropType::DIZZINESS), std::pair("T_lbAntiVertigo", EMPropType::UNDIZZINESS)}) {
			// Chances are fractions, 0.05 being 5%. They bypass shownProperty(), which would round
			// 0.05 down to 0.
			control(label).setText(engine::numberText(lord.getRoleProp(chance) * 100) + "%");
		}
	}
};

const ScreenEntry<RolePropertyLayer> entry("RolePropertyLayer");

} // namespace
