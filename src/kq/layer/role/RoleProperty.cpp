/*
 * Fills the lord's property window and, whenever his recorded level or experience changes, writes
 * the level, the experience text and the bar anew from the user record.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/UnitLayout.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/rules/Levels.h"
#include "kq/util/Text.h"

#include <cmath>

namespace {

// The lord's level, experience and properties.
class RoleProperty : public UnitLayout {
public:
	RoleProperty();

private:
	void refresh();
};

} // namespace

RoleProperty::RoleProperty() : UnitLayout("PropertyUI", "PropertyUI")
{
	Unit::showIn(control("T_Panel_Property"), createScreen("RolePropertyLayer"));
	follow({&User::level, &User::exp}, [this] { refresh(); });
}

void RoleProperty::refresh()
{
	const User& lord = InteractUser::getInstance().record();
	const Utils::LevelProgress progress = Utils::levelProgress(lord.exp, lord.level);
	control("T_Text_Level").setText(Utils::textOf(lord.level));
	control("T_Text_Next_EXP").setText(progress.text());
	// The share is a fraction of the level, rounded down after scaling: 0.999 gives 99, so the bar
	// is full only when the share reaches 1.
	control("Exp_ProgressBar").setPercent(std::floor(100 * progress.share()));
}

static const ScreenEntry<RoleProperty> entry("RoleProperty");
