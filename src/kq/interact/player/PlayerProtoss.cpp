/*
 * Has lords::getProtossInfoByData decode the record's star spirits at each call.
 */
#include "kq/interact/player/PlayerProtoss.h"

#include "kq/rules/Lords.h"

std::map<int, LevelProtossDM> PlayerProtoss::getProtossInfo() const
{
	return lords::getProtossInfoByData(record().starSpirits);
}
