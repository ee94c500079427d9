#include "kq/component/frame/Unit.h"
#include "kq/dm/RoleLevelExpDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layout.h"
#include "kq/model/PubModel.h"
#include "kq/util/Levels.h"
#include "kq/util/Screens.h"

#include "engine/Text.h"

#include <cmath>

namespace {

// The lord's level, experience and properties.
class RoleProperty : public Layout {
public:
	RoleProperty();

private:
	void refresh();
};

} // namespace

RoleProperty::RoleProperty()
{
	setContentSize(addLayout("PropertyUI").contentSize());
	Unit::showIn(control("T_Panel_Property"), createScreen("RolePropertyLayer"));
	follow({&User::level, &User::exp}, [this] { refresh(); });
}

void RoleProperty::refresh()
{
	const User& lord = InteractUser::getInstance().record();
	const int level = static_cast<int>(lord.level.integer());
	const double reached = Utils::getRoleCurExp(lord.exp.number(), level);
	const double needed = PubModel::getInstance().getRoleLevelExpByLevel(level + 1)->exp.number();
	control("T_Text_Level").setText(std::to_string(level));
	control("T_Text_Next_EXP").setText(engine::numberText(reached) + "/" + engine::numberText(needed));
	control("Exp_ProgressBar").setPercent(std::floor(100 * reached / needed));
}

static const ScreenEntry<RoleProperty> entry("RoleProperty");
