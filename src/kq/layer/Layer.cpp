#include "kq/layer/Layer.h"

#include "kq/component/frame/Windows.h"
#include "kq/util/Caches.h"

void Layer::handle(engine::NodeEvent event)
{
	const bool closes = event == engine::NodeEvent::ExitTransitionStart && leavesForGood();
	if (event == engine::NodeEvent::Enter || closes) {
		windows::ignoreQuickTaps();
	}
	ScreenBase::handle(event);
	if (event == engine::NodeEvent::Cleanup) {
		releaseCaches();
	}
}
