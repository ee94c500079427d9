#include "kq/layer/Layer.h"

#include "kq/util/Caches.h"

void Layer::handle(engine::NodeEvent event)
{
	ScreenBase::handle(event);
	if (event == engine::NodeEvent::Cleanup) {
		releaseCaches();
	}
}
