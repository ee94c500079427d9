/*
 * Draws an accessory in a panel: its icon, name, bonus, required level and extra properties.
 * fillAccessory() does the whole panel with the help of the other two functions. The texts come
 * from an ItemVO made from the id, the extras from the accessory itself.
 */
#include "kq/component/item/Accessory.h"

#include "kq/component/item/ItemDrop.h"
#include "kq/dm/WearDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Quality.h"
#include "vtk/locale/LocaleGlobal.h"

using engine::control;
using engine::Widget;

void showAccessoryIcon(Widget& panel, const WashedWearDM& wear, bool canclick)
{
	showItem(panel, ItemVO({.em_properties = EMProperties::WEAR, .id = wear.id, .extras = wear.extras}),
	         {.canclick = canclick});
}

void fillAccessory(Widget& panel, const WashedWearDM& wear, int ownerLevel)
{
	const ItemVO item({.em_properties = EMProperties::WEAR, .id = wear.id});
	const engine::Color color = Utils::getColorByquality(item.quality);
	showAccessoryIcon(control(panel, "T_Panel_Icon"), wear);
	control(panel, "T_Text_Name").setText(item.name);
	control(panel, "T_Text_Name").setTextColor(color);
	control(panel, "T_Text_Attack").setText(item.bonus);
	control(panel, "T_Text_Attack").setTextColor(color);

	// An accessory for level 30 has its level in white for an owner of level 30, and in red for
	// one of level 29.
	const int level = ownerLevel > 0 ? ownerLevel : InteractUser::getInstance().record().level;
	control(panel, "T_Text_Level").setText(std::to_string(item.requiredLevel));
	control(panel, "T_Text_Level").setTextColor(item.requiredLevel > level ? Colors::ColorRed : Colors::ColorWhite);

	// Extras count from 0 and labels from 1, so the panel needs at least as many labels as there
	// are extras.
	for (std::size_t i = 0; i < wear.extras.size(); ++i) {
		showExtraProperty(control(panel, "T_Number_" + std::to_string(i + 1)), wear, wear.extras[i]);
	}
}

void showExtraProperty(Widget& label, const WashedWearDM& wear, const packed::Extra& extra)
{
	// A value of 0 counts as unset and shows the blank text; 12 is shown as the name followed by
	// "+12".
	const bool isSet = extra.value > 0;
	label.setText(isSet ? LocaleGlobal::getPropertyName(extra.em_propType) + "+" + std::to_string(extra.value)
	                    : LocaleGlobal::BLANK);
	// Washing can give an accessory properties that others of its kind never have, so there may be no highest value.
	const auto rate = wear.rate(extra);
	label.setTextColor(rate ? Utils::getColorByRate(*rate) : Colors::ColorWhite);
}
