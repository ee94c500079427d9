/*
 * Offers the recharge window when a higher VIP level would raise the limit of a right, and tells
 * by its result whether it did so.
 */
#include "kq/component/dialog/VipTip.h"

#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/Windows.h"
#include "kq/interact/Rights.h"
#include "vtk/locale/LocaleGlobal.h"

bool Utils::vipLimiteTips(int em_vipRight)
{
	const auto next = calAddRigtLevelAndnum(em_vipRight).next;
	if (next) {
		TipsLayer::show({.title = LocaleGlobal::tip_goto_recharge_title,
		                 .text = LocaleGlobal::need_vip_level(next->vip),
		                 .onOk = [] { openWindow("RechargeLayer"); }});
	}
	return next.has_value();
}
