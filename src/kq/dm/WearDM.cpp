/*
 * Supplies a fallback text for accessories without a description, and indexes their extra
 * properties by kind.
 */
#include "kq/dm/WearDM.h"

#include "kq/dm/PropertiesDM.h"
#include "vtk/locale/LocaleGlobal.h"

std::string WearDM::getDescription() const
{
	return description.empty() ? LocaleGlobal::NODESCRIPTION : description;
}

Rows<PropertiesDM> WearDM::getExtra_properties_em() const
{
	return extra_properties.by(&PropertiesDM::em_propType);
}
