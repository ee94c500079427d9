/*
 * Puts a layer over the screen that takes taps at once but shows its spinner only after a delay or
 * a tap. create() stores the layer and a countdown in the one shared Spinner, tick() and a tap
 * both lead to show(), and the layer's Cleanup event empties the Spinner again. On top of that,
 * beginRequest() and endRequest() count the open requests and close the layer with the last one.
 */
#include "kq/component/dialog/WaitingBar.h"

#include "host/ZKGameDataCache.h"

#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "engine/Widget.h"

#include <utility>

using engine::Node;
using engine::NodeEvent;

namespace {

constexpr int z = 99;
constexpr int tag = 10;
constexpr int ticksUntilVisible = 45;

struct Spinner {
	Node* layer = nullptr;
	engine::Handle countdown;
	int ticks = 0;

	void show()
	{
		constexpr double darkened = 100;
		stopCountdown();
		engine::control(*layer, "Panel_Shade").setOpacity(darkened);
		Node& circle = engine::control(*layer, "Circle1");
		circle.setVisible(true);
		circle.run(engine::forever(engine::rotateBy(2, -360)));
	}

	void tick()
	{
		// Ticks count from 0, so the 46th call shows the circle, about 0.77 seconds after create()
		// at 60 ticks a second.
		if (ticks++ >= ticksUntilVisible) {
			show();
		}
	}

	void stopCountdown()
	{
		if (countdown) {
			engine::scheduler().cancel(std::exchange(countdown, {}));
			engine::log("WaitingBar unscheduleScriptEntry");
		}
	}

	void cleanup()
	{
		// Must come before the reset, which would lose the handle that cancels the timer.
		stopCountdown();
		*this = {};
		engine::log("WaitingBar cleanup");
	}
};

struct Requests {
	int waiting = 0;
};

Spinner& spinner()
{
	return engine::single<Spinner>();
}

} // namespace

void WaitingBar::create(Node* parent)
{
	parent = parent ? parent : engine::director().runningScene();
	if (isUp() || !parent) {
		return;
	}
	engine::log("WaitingBar:create----");
	const auto layer = engine::make<engine::Layer>();
	layer->addChild(ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/LoginUI_LoadingCricle.json"));
	engine::control(*layer, "Panel_Shade").setOpacity(0);
	engine::control(*layer, "Circle1").setVisible(false);

	spinner().layer = layer.get();
	spinner().countdown = engine::scheduler().every(1.0 / 60, [] { spinner().tick(); });
	const auto onTap = [](engine::Point) {
		// Without a countdown the circle turns already, and show() would start a second rotation
		// on it.
		if (spinner().countdown) {
			spinner().show();
		}
	};
	engine::input().listenTouch(-1, {.began = [](engine::Point) { return true; }, .ended = onTap}, layer->life());
	layer->onNodeEvent([](NodeEvent event) {
		if (event == NodeEvent::Cleanup) {
			spinner().cleanup();
		}
	});
	parent->addChild(layer, z, tag);
}

void WaitingBar::beginRequest(Node* parent)
{
	++engine::single<Requests>().waiting;
	create(parent);
}

void WaitingBar::endRequest()
{
	// With two requests open, the first reply lowers the count to 1 and the spinner stays; the
	// second lowers it to 0 and closes it.
	if (--engine::single<Requests>().waiting == 0) {
		CloseWaiting();
	}
}

void WaitingBar::CloseWaiting()
{
	if (isUp()) {
		spinner().layer->removeFromParent();
		engine::input().resumeTaps();
	}
}

bool WaitingBar::isUp()
{
	return spinner().layer != nullptr;
}
