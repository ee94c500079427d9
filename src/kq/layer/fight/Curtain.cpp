/*
 * Lays an effect over the whole window, as a child of the given screen.
 */
#include "kq/layer/fight/Curtain.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Director.h"

void addCurtain(engine::Node& screen)
{
	const auto curtain = ZKUIDisplayAPI::createWithName("ui_jieshubeijing", "animation", false);
	engine::coverWindow(*curtain);
	screen.addChild(curtain);
}
