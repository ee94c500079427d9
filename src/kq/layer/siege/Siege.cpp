#include "kq/layer/siege/Siege.h"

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
