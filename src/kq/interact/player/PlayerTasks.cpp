#include "kq/interact/player/PlayerTasks.h"

#include "kq/model/PubModel.h"

packed::Mission PlayerTasks::mission() const
{
	const auto current = packed::read<packed::Mission>(record().mission.text());
	const int last = PubModel::getInstance().getAllMission().size();
	return current.id >= 1 && current.id <= last ? current : packed::Mission{last, -1};
}
