#include "kq/layer/siege/Siege.h"

#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cmath>

SiegeHp SiegeHp::ofPlayer()
{
	const packed::SiegeDay day = InteractUser::getInstance().getSeigeDay();
	// The server keeps whole hit points, so that fractions would make an unhurt lord look hurt.
	const double maximum = std::floor(RoleProp::getRoleProperties().hp) * PubDesignGlobal::PVP_HP_RATE;
	// The team that has fought for the last city may have had more hit points than the present one.
	return {maximum, day.city <= 1 ? maximum : std::min<double>(day.hp, maximum)};
}
