#include "kq/model/GuideHandler.h"

#include "host/ZKGameDataCache.h"

#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Single.h"

GuideHandler& GuideHandler::getInstance()
{
	return engine::single<GuideHandler>();
}

void GuideHandler::reportClick(const std::string& key)
{
	dispatchEvent({EVENT_WIDGET_CLICK, {{"type", "BTN"}, {"widget", key}}});
}

void GuideHandler::setWidgetTouchEnabled(bool enabled)
{
	suspended = !enabled;
	if (const auto pointedAt = widget.lock()) {
		engine::log("引导按钮设置");
		pointedAt->setTouchEnabled(enabled);
	}
}

void GuideHandler::addTouchMask()
{
	constexpr int z = 999;
	engine::Scene* const scene = engine::director().runningScene();
	if (touchMask || !scene) {
		return;
	}
	const auto mask = ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/NewbieGuideUI_Shade.json");
	engine::control(*mask, "Panel_Shade").setVisible(false);
	mask->setOpacity(0);
	const auto claim = [this](engine::Point) {
		if (!suspended) {
			engine::log("引导中屏蔽点击！！！！！！！！！！！！");
		}
		return !suspended;
	};
	engine::input().listenTouch(-10, {.began = claim, .swallows = true}, mask->life());
	mask->onNodeEvent([this](engine::NodeEvent event) {
		if (event == engine::NodeEvent::Cleanup) {
			touchMask = nullptr;
		}
	});
	touchMask = mask.get();
	scene->addChild(mask, z, z);
}

void GuideHandler::removeTouchMask()
{
	if (touchMask) {
		touchMask->removeFromParent();
	}
}
