#include "kq/dm/ActivityDM.h"

#include "vtk/Packed.h"
#include "vtk/em/EMActivity.h"

ActivityDM::ActivityDM(const engine::Value& record) : pubActivity(record)
{
	if (pubActivity.em_activity == EMActivity::COPY) {
		em_activityCopy = packed::read<packed::ActivityCopy>(pubActivity.datas.text()).em_activityCopy;
	}
}
