/*
 * Replaces an empty description with a standard text, and pairs three kinds of box with the keys
 * that open them.
 */
#include "kq/dm/PropDM.h"

#include "vtk/em/EMProp.h"
#include "vtk/locale/LocaleGlobal.h"

std::string PropDM::getDescription() const
{
	return description.empty() ? LocaleGlobal::NODESCRIPTION : description;
}

int PropDM::key() const
{
	switch (em_prop) {
	case EMProp::QINGTONG_BOX: return EMProp::QINGTONG_KEY;
	case EMProp::SILVER_BOX: return EMProp::SILVER_KEY;
	case EMProp::GOLD_BOX: return EMProp::GOLD_KEY;
	default: return 0;
	}
}
