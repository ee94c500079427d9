#include "kq/dm/WearDM.h"

#include "kq/dm/PropertiesDM.h"
#include "vtk/locale/LocaleGlobal.h"

engine::Value WearDM::getDescription() const
{
	return description ? description : LocaleGlobal::NODESCRIPTION;
}

Rows<PropertiesDM> WearDM::getExtra_properties_em() const
{
	return extra_properties.by(&PropertiesDM::em_propType);
}
