/*
 * Stores each widget's pointer together with its life, because the pointer alone can't tell
 * whether the widget still exists.
 */
#include "kq/model/hub/GuideControls.h"

#include "engine/Node.h"

void GuideControls::registWiget(engine::Node& widget, const std::string& key)
{
	widgets[key] = {&widget, widget.life()};
}

engine::Node* GuideControls::findWiget(const std::string& key) const
{
	const auto registered = widgets.find(key);
	return registered != widgets.end() && registered->second.life ? registered->second.widget : nullptr;
}
