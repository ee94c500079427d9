#include "kq/layer/siege/Siege.h"

#include "kq/dm/VipDM.h"
#include "kq/dm/VipRightDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/pub/PubDesignGlobal.h"

SiegeHp SiegeHp::ofPlayer()
{
	const packed::SiegeDay day = InteractUser::getInstance().getSeigeDay();
	const double maximum = RoleProp::getRoleProperties().hp * PubDesignGlobal::PVP_HP_RATE;
	return {maximum, day.city <= 1 ? maximum : day.hp};
}

bool isChestDoubled(const VipDM& vip, int chest)
{
	const std::vector<std::string> doubled = vip.vip_right->getSiegeTreasuredouble();
	return chest <= std::ssize(doubled) && doubled[chest - 1] == "1";
}
