#include "host/Device.h"

#include "engine/Single.h"

Device& device()
{
	return engine::single<Device>();
}
