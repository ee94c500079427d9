/*
 * Builds one row of a reward list from a layout unit. The name takes the colour of the item's
 * quality, and the amount has a label of its own, so the icon is told not to repeat it.
 */
#include "kq/component/item/BigItemDrop.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/util/Quality.h"

#include "engine/Text.h"

using engine::control;

std::shared_ptr<engine::Widget> BigItemDrop::create(const ItemVO& item)
{
	const auto row = Unit::create("MissonUI_Chest_TipsUnit", "Panel_Unit");
	control(*row, "T_ItemName").setText(item.fullName());
	control(*row, "T_ItemName").setTextColor(Utils::getColorByquality(item.quality));
	control(*row, "T_ValueItemAmount").setText(engine::numberText(item.count));
	showItem(control(*row, "Panel_Panel_ItemUnit"), item, {.isShowNum = false});
	return row;
}
