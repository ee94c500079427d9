/*
 * Draws the accessories in the bag, ordered by power, and marks each with what the player could do
 * with it. refresh takes a new list and redraws the whole grid, so unlike fixed places, positions
 * shift when the order changes. A tap opens the details of the accessory beside the worn one of
 * the same kind.
 */
#include "kq/layer/role/RolePackageWears.h"

#include "kq/component/frame/Windows.h"
#include "kq/component/item/Accessory.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/ScreenBase.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/hub/Colors.h"
#include "kq/rules/Wears.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

using engine::control;
using engine::Widget;

namespace {

// The mark in the corner of a cell. An empty text means that show hides the corner.
struct Corner {
	std::string text;
	engine::Color color;
};

Corner cornerOf(const WashedWearDM& wear, const WearPtr& worn)
{
	// The level comes first: an accessory the lord cannot wear yet shows the level it needs, even
	// if it would be better than the worn one.
	const int requiredLevel = wear.wearDM->requireLevel;
	if (requiredLevel > InteractUser::getInstance().record().level) {
		return {LocaleGlobal::wearLevel(requiredLevel), Colors::ColorRed};
	}
	switch (Utils::useOfWear(wear, worn)) {
	case Utils::WearUse::PutOn: return {LocaleGlobal::PUTON, Colors::ColorGreen};
	case Utils::WearUse::Wash: return {LocaleGlobal::WEAR_WASH, Colors::ColorBlue};
	case Utils::WearUse::None: break;
	}
	// Only accessories with no other use get this far, and those of blue quality or above get no
	// mark.
	const bool isForSale = wear.wearDM->quality < EMQuality::BLUE;
	return {isForSale ? LocaleGlobal::WEAR_SELL : "", Colors::ColorGrey};
}

} // namespace

RolePackageWears::RolePackageWears(engine::ScrollView& view)
{
	grid.fill(view,
	          {PubDesignGlobal::MAX_WEAR_PACKAGE_NUM, "PackageUI_Unit", "Panel_Unit",
	           [this](Widget& cell, int place) { show(cell, place); }},
	          4);
}

void RolePackageWears::refresh()
{
	// show reads this list by place, so it has to be replaced before the grid is redrawn.
	wears = InteractUser::getInstance().getWearsByPower();
	grid.updateUnits();
}

void RolePackageWears::show(Widget& cell, int place) const
{
	// Places start at 1: with 5 accessories, place 5 shows the last and place 6 is blank.
	const bool isBlank = place > std::ssize(wears);
	control(cell, "T_Panel_Item").removeAllChildren();
	control(cell, "T_Panel_Corner").setVisible(!isBlank);
	cell.setTouchEnabled(!isBlank);
	if (isBlank) {
		return;
	}
	const WearPtr& wear = wears[place - 1];
	const WearPtr worn = InteractUser::getInstance().getUsedWear(wear->wearDM->em_wear);
	showAccessoryIcon(control(cell, "T_Panel_Item"), *wear, false);

	const Corner corner = cornerOf(*wear, worn);
	control(cell, "T_Panel_Corner").setVisible(!corner.text.empty());
	control(cell, "T_Corner").setText(corner.text);
	control(cell, "T_Corner").setTextColor(corner.color);

	const std::string id = std::to_string(wear->id);
	ScreenBase::onRelease(cell, {ClickSound::Button, "EquipContainer+ItemUnitUI_Accessory+" + id},
	                      [worn, wear] { openWindow("WearDetail", worn, wear); });
	// Sent last, when the cell has its icon and its handler. The key carries the id of the
	// accessory, since its place can change with each refresh.
	GuideHandler::getInstance().dispatchEvent(
	    {GuideHandler::EVENT_DONE, {{"done", "EquipContainer+updateUnit+" + id}}});
}
