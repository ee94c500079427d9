#include "kq/layer/ScreenBase.h"

#include "kq/component/TipsWnd.h"
#include "kq/component/WaitingBar.h"
#include "kq/interact/Refused.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/SoundManager.h"
#include "kq/util/EventManager.h"
#include "kq/util/Globals.h"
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
	case NodeEvent::Enter:
		released = false;
		onEnter();
		break;
	case NodeEvent::EnterTransitionFinish: onEnterTransitionFinish(); break;
	case NodeEvent::ExitTransitionStart:
		if (self.leavesForGood() || !globals().PUSH_SCENE) {
			release();
		}
		break;
	case NodeEvent::Exit: OnExit(); break;
	case NodeEvent::Cleanup: release(); break;
	}
}

void ScreenBase::release()
{
	if (!std::exchange(released, true)) {
		dtor();
		work.endLife();
		asked.clear();
	}
}

void ScreenBase::dtor()
{
	if (!startedSomething) {
		engine::log(std::string("[warning]") + kind + " dtor is nil");
	}
}

engine::Life ScreenBase::running()
{
	startedSomething = true;
	return work.life();
}

Widget& ScreenBase::addLayout(std::string_view layout, int z)
{
	const auto root = ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/" + std::string(layout) + ".json");
	self.addChild(root, z);
	return *root;
}

void onRelease(Widget& widget, std::function<void()> action, ClickSound sound)
{
	widget.setTouchEnabled(true);
	widget.onTouch([action = std::move(action), sound](Widget&, TouchPhase phase) {
		if (phase == TouchPhase::Ended) {
			SoundManager::getInstance().play(sound);
			action();
		}
	});
}

void ScreenBase::onRelease(std::string_view name, std::function<void()> action, ClickSound sound)
{
	::onRelease(control(name), std::move(action), sound);
}

void ScreenBase::onRelease(Widget& widget, std::function<void()> action, ClickSound sound)
{
	::onRelease(widget, std::move(action), sound);
}

void ScreenBase::listen(EventProtocol& source, std::string_view event, EventProtocol::Listener listener)
{
	source.addEventListener(event, std::move(listener), running());
}

engine::Handle ScreenBase::every(double period, std::function<void()> call)
{
	return engine::scheduler().every(period, std::move(call), running());
}

engine::Handle ScreenBase::once(double delay, std::function<void()> call)
{
	return engine::scheduler().once(delay, std::move(call), running());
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

void ScreenBase::request(EventProtocol& family, std::string_view reply, const std::function<Sent()>& send,
                         std::function<void(const Event&)> onSuccess, Refusal refusal)
{
	const std::string name(reply);
	if (!asked.insert(name).second) {
		return;
	}
	WaitingBar::create(&self);
	// Whichever comes first ends the waiting: the answer, or the loss of the line.
	const auto waiting = std::make_shared<engine::Living>();
	const engine::Life life = running();
	const auto ended = [this, life, waiting, name] {
		waiting->endLife();
		WaitingBar::CloseWaiting();
		if (life) {
			asked.erase(name);
		}
		return static_cast<bool>(life);
	};
	family.addEventListener(
	    reply,
	    [ended, onSuccess = std::move(onSuccess), refusal](const Event& answer) {
		    if (ended() && !refused(answer, refusal)) {
			    onSuccess(answer);
		    }
	    },
	    waiting->life());
	EventManager::getInstance().addEventListener(EventManager::ERROR_NETWORk, ended, waiting->life());
	const Sent sent = send();
	if (sent != Sent::Yes) {
		ended();
	}
	if (sent == Sent::Unknown) {
		DataWarehouse::getInstance().showCommonTip(LocaleGlobal::FUNNOTOPEN);
	}
}
