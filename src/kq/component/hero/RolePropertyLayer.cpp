#include "kq/component/frame/Unit.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/Layout.h"
#include "kq/util/Screens.h"
#include "vtk/em/EMPropType.h"

#include "engine/Text.h"

#include <cmath>

namespace {

struct Row {
	const char* label;
	int em_propType;
	int percent;
};

constexpr Row rows[] = {
    {"T_lbHP", EMPropType::HP, EMPropType::HP_PERCENT},
    {"T_lbAttack", EMPropType::ATTACK_PHYSICS, EMPropType::ATTACK_PHYSICS_PERCENT},
    {"T_lbDefense", EMPropType::DEFENCE_PHYSICS, EMPropType::DEFENCE_PHYSICS_PERCENT},
    {"T_lbMagicAttack", EMPropType::ATTACK_MAGIC, EMPropType::ATTACK_MAGIC_PERCENT},
    {"T_lbMagicDefense", EMPropType::DEFENCE_MAGIC, EMPropType::DEFENCE_MAGIC_PERCENT},
    {"T_lbDouble", EMPropType::SHUANGBEI, EMPropType::SHUANGBEI_PERCENT},
    {"T_lbIgnore", EMPropType::WUSHI, EMPropType::WUSHI_PERCENT},
    {"T_lbExcellent", EMPropType::ZHUOYUE, EMPropType::ZHUOYUE_PERCENT},
    {"T_lbLucky", EMPropType::LUCKY, EMPropType::LUCKY_PERCENT},
};

// A panel with the properties of the player's lord, which follows every change.
class RolePropertyLayer : public Layout {
public:
	RolePropertyLayer()
	{
		const auto panel = Unit::create("RoleUI_Property", "Panel_Property");
		setContentSize(panel->contentSize());
		addChild(panel);
		listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { update(); });
		update();
	}

private:
	void update()
	{
		const RolePropertiesVO& lord = RoleProp::getRoleProperties();
		for (const auto& [label, em_propType, percent] : rows) {
			const double value = lord.getRoleProp(em_propType) * (1 + lord.getRoleProp(percent));
			control(label).setText(engine::numberText(std::floor(value)));
		}
		for (const auto& [label, chance] :
		     {std::pair("T_lbVertigo", EMPropType::DIZZINESS), std::pair("T_lbAntiVertigo", EMPropType::UNDIZZINESS)}) {
			control(label).setText(engine::numberText(lord.getRoleProp(chance) * 100) + "%");
		}
	}
};

const ScreenEntry<RolePropertyLayer> entry("RolePropertyLayer");

} // namespace
