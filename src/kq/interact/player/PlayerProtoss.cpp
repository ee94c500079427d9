#include "kq/interact/player/PlayerProtoss.h"

#include "kq/dm/LevelProtossDM.h"
#include "kq/dm/ProtossDM.h"
#include "kq/model/PubModel.h"
#include "vtk/packed/StarSpirit.h"

std::map<int, LevelProtossDM> PlayerProtoss::getProtossInfo() const
{
	return getProtossInfoByData(record().starSpirits);
}

std::map<int, LevelProtossDM> PlayerProtoss::getProtossInfoByData(const engine::Value& starSpirits)
{
	std::map<int, LevelProtossDM> spirits;
	for (const packed::StarSpirit& record : unpack<packed::StarSpirit>(starSpirits)) {
		if (const auto row = PubModel::getInstance().getProtoss(record.id)) {
			spirits[record.id] = {row, record.level};
		}
	}
	return spirits;
}
