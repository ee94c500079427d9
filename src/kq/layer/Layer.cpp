/*
 * Reports a screen change to the input before the entering screen's hooks run, and releases the
 * caches only after ScreenBase has handled the cleanup.
 */
#include "kq/layer/Layer.h"

#include "kq/util/Caches.h"

#include "engine/Input.h"

void Layer::handle(engine::NodeEvent event)
{
	if (event == engine::NodeEvent::Enter) {
		engine::input().screenChanges(*this);
	}
	ScreenBase::handle(event);
	if (event == engine::NodeEvent::Cleanup) {
		releaseCaches();
	}
}
