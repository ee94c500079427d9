#include "kq/layer/fight/Curtain.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Director.h"

void addCurtain(engine::Node& screen)
{
	const auto curtain = ZKUIDisplayAPI::createWithName("ui_jieshubeijing", "animation", false);
	const engine::Size window = engine::director().windowSize();
	const engine::Size size = curtain->contentSize();
	curtain->setScale(window.width / size.width, window.height / size.height);
	engine::keepAt(*curtain, engine::windowMiddle);
	screen.addChild(curtain);
}
