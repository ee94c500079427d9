#include "kq/layer/ScreenBase.h"

#include "kq/component/TipCommon.h"
#include "kq/component/WaitingBar.h"
#include "kq/model/SoundManager.h"
#include "kq/util/EventManager.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKGameDataCache.h"

#include "engine/Log.h"

using engine::NodeEvent;
using engine::TouchPhase;
using engine::Widget;

ScreenBase::ScreenBase(engine::Node& self, const char* kind) : self(self), kind(kind)
{
	self.onNodeEvent([this](NodeEvent event) { handle(event); });
}

void ScreenBase::handle(NodeEvent event)
{
	switch (event) {
	case NodeEvent::Enter: return onEnter();
	case NodeEvent::EnterTransitionFinish: return onEnterTransitionFinish();
	case NodeEvent::ExitTransitionStart:
		if (self.leavesForGood()) {
			release();
		}
		return;
	case NodeEvent::Exit: return OnExit();
	// Who was covered until now has gone without a further word.
	case NodeEvent::Cleanup: return release();
	}
}

void ScreenBase::release()
{
	if (std::exchange(hasLeft, true)) {
		return;
	}
	dtor();
	work.endLife();
	if (!asked.empty()) {
		asked.clear();
		WaitingBar::CloseWaiting();
	}
}

void ScreenBase::dtor()
{
	if (!hasStartedSomething) {
		engine::log(std::string("[warning]") + kind + " dtor is nil");
	}
}

engine::Life ScreenBase::lifeOf(const engine::Living& started)
{
	hasStartedSomething = true;
	return started.life();
}

Widget& ScreenBase::addLayout(std::string_view layout, int z)
{
	const auto root = ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/" + std::string(layout) + ".json");
	self.addChild(root, z);
	return *root;
}

void ScreenBase::onRelease(Widget& widget, ClickSound sound, std::function<void()> action)
{
	widget.setTouchEnabled(true);
	widget.onTouch([action = std::move(action), sound](Widget&, TouchPhase phase) {
		if (phase == TouchPhase::Ended) {
			SoundManager::getInstance().play(sound);
			action();
		}
	});
}

void ScreenBase::listen(EventProtocol& source, std::string_view event, EventProtocol::Listener listener)
{
	source.addEventListener(event, std::move(listener), lifeOf(work));
}

engine::Handle ScreenBase::every(double period, std::function<void()> call)
{
	return engine::scheduler().every(period, std::move(call), lifeOf(work));
}

engine::Handle ScreenBase::once(double delay, std::function<void()> call)
{
	return engine::scheduler().once(delay, std::move(call), lifeOf(work));
}

void ScreenBase::poll(double period, int ticks, std::function<bool()> question, std::function<void()> giveUp)
{
	const auto timer = std::make_shared<engine::Handle>();
	*timer = every(period, [timer, ticks, question = std::move(question), giveUp = std::move(giveUp)]() mutable {
		const bool last = --ticks <= 0;
		if (last || question()) {
			engine::scheduler().cancel(*timer);
			if (last && giveUp) {
				giveUp();
			}
		}
	});
}

std::function<void()> ScreenBase::whileHere(std::function<void()> call)
{
	return engine::whileAlive(lifeOf(work), std::move(call));
}

// The spinner covers the whole screen, whichever part of it has asked.
void ScreenBase::showSpinner()
{
	engine::Node* screen = &self;
	while (screen && !dynamic_cast<engine::Layer*>(screen)) {
		screen = screen->parent();
	}
	WaitingBar::create(screen);
}

void ScreenBase::request(EventProtocol& family, std::string_view reply, const std::function<Sent()>& send,
                         std::function<void(const Event&)> onSuccess, Refusal refusal)
{
	const std::string name(reply);
	if (asked.contains(name)) {
		return;
	}
	const Sent sent = send();
	if (sent == Sent::Unknown) {
		showCommonTip(LocaleGlobal::FUNNOTOPEN);
	}
	if (sent != Sent::Yes) {
		return;
	}
	showSpinner();
	// Whichever comes first ends the waiting: the answer, or the loss of the line.
	const engine::Life waiting = lifeOf(asked[name]);
	const auto ended = [this, name] {
		asked.erase(name);
		WaitingBar::CloseWaiting();
	};
	const auto answered = [ended, onSuccess = std::move(onSuccess), refusal](const Event& answer) {
		ended();
		if (!refused(answer, refusal)) {
			onSuccess(answer);
		}
	};
	family.addEventListener(reply, answered, waiting);
	EventManager::getInstance().addEventListener(EventManager::ERROR_NETWORk, ended, waiting);
}
