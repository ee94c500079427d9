/*
 * Makes the badge from the share of the price that remains, written in tenths if it is a whole
 * number of them and in hundredths otherwise.
 */
#include "kq/component/item/Discount.h"

#include "kq/component/frame/Unit.h"
#include "vtk/locale/LocaleGlobal.h"

#include <cmath>

std::shared_ptr<engine::Widget> Discount::create(double discount)
{
	auto badge = Unit::create("ItemUnitUI_Discount", "Panel_Item");
	engine::control(*badge, "T_Text_Discount").setText(LocaleGlobal::discount(discountPoint2Int(discount)));
	return badge;
}

int Discount::discountPoint2Int(double discount)
{
	// 0.29 * 100 is slightly less than 29.
	constexpr double rounding = 0.000001;
	const int percent = static_cast<int>(std::floor(discount * 100 + rounding));
	// A share of 1.0 gives 100 and so 10.
	return percent % 10 == 0 ? percent / 10 : percent;
}
