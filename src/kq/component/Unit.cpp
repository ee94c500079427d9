/*
 * Loads one panel of a layout file, given the file's bare name.
 */
#include "kq/component/Unit.h"

#include "engine/Layout.h"

std::shared_ptr<engine::Widget> Unit::create(std::string_view layout, std::string_view widget)
{
	return engine::layouts().loadCell("UIStudio/UI/" + std::string(layout) + ".json", widget);
}
