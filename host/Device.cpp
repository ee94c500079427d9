/*
 * Keeps one shared device and delays answers by the time it currently gives.
 */
#include "host/Device.h"

#include "engine/Scheduler.h"
#include "engine/Single.h"

Device& device()
{
	return engine::single<Device>();
}

void answerLater(std::function<void()> answer)
{
	engine::scheduler().once(device().answerAfter, std::move(answer));
}
