/*
 * Holds one panel as a child and recentres it each time the layout's size is set; the constructor
 * starts with the panel's own size.
 */
#include "kq/component/frame/UnitLayout.h"

#include "kq/component/frame/Unit.h"

UnitLayout::UnitLayout(std::string_view layout, std::string_view panel) : unit(Unit::create(layout, panel))
{
	setContentSize(unit->contentSize());
	addChild(unit);
}

void UnitLayout::setContentSize(engine::Size size)
{
	Layout::setContentSize(size);
	const engine::Size kept = unit->contentSize();
	unit->setPosition({(size.width - kept.width) / 2, (size.height - kept.height) / 2});
}
