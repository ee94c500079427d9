/*
 * Gives access to the shared TimeManager, whose state is its two public fields.
 */
#include "kq/model/TimeManager.h"

#include "engine/Single.h"

TimeManager& TimeManager::getInstance()
{
	return engine::single<TimeManager>();
}
