#include "kq/dm/WashedWearDM.h"

#include "kq/dm/PropertiesDM.h"

WashedWearDM::WashedWearDM(std::shared_ptr<WearDM> wearDM, int packIndex, const Rows<PropertiesDM>& extra)
    : WearDM(*wearDM), wearDM(wearDM), packIndex(packIndex),
      power(quality.number() * QUALITY_POWER + requireLevel.number() * REQUIRELEVEL_POWER)
{
	extra_properties = extra.copy();
}
