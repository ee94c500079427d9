/*
 * Builds the formation inside a given panel and empties a slot when it is tapped.
 */
#include "kq/layer/hero/HeroStylesLayer.h"

#include "kq/component/frame/Unit.h"

void HeroStylesLayer::fill(engine::Widget& panel)
{
	Unit::showIn(panel, engine::make<HeroStylesLayer>());
}

void HeroStylesLayer::tapSlot(const TeamSlot& slot)
{
	set(slot, nullptr);
}
