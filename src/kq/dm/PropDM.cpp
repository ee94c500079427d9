#include "kq/dm/PropDM.h"

#include "vtk/locale/LocaleGlobal.h"

engine::Value PropDM::getDescription() const
{
	return description ? description : LocaleGlobal::NODESCRIPTION;
}
