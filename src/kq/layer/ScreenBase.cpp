/*
 * Ties what a screen starts to the time until it leaves for good. Node events reach handle, which
 * calls the screen's hooks and, at the end, release; that ends the life shared by listeners,
 * timers and wrapped functions and drops the waiting requests. Callbacks of touches, timers,
 * events and replies go through runFor, which closes the surrounding screen if one throws. A
 * request enters the map `asked` under the name of its reply and leaves it through end, which
 * finish calls too, or on release. A lost connection may leave it there until reconnect decides.
 */
#include "kq/layer/ScreenBase.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/WaitingBar.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/HandlerCache.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/GuideControls.h"
#include "kq/util/EventManager.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKGameDataCache.h"

#include "engine/Events.h"
#include "engine/Log.h"
#include "engine/Safely.h"

#include <limits>
#include <utility>

using engine::NodeEvent;
using engine::TouchPhase;
using engine::Widget;

namespace {

// The screen that a node belongs to. Null for what stands in a scene itself.
engine::Node* screenOf(engine::Node& node)
{
	engine::Node* screen = &node;
	while (screen && !dynamic_cast<engine::Layer*>(screen)) {
		screen = screen->parent();
	}
	return screen;
}

// Runs a callback of a screen. If it throws, the player goes on without that screen.
void runFor(engine::Node& node, const std::function<void()>& call)
{
	// Taken before the call, because the callback may remove the node; afterwards the node is
	// touched only if it still lives.
	const engine::Life life = node.life();
	if (engine::safely(call) || !life) {
		return;
	}
	if (engine::Node* const screen = screenOf(node)) {
		engine::log("the screen " + screen->name + " is closed after an exception");
		screen->removeFromParent();
	}
}

} // namespace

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
	// A covered scene gets no exit event, so it is released here.
	case NodeEvent::Cleanup: return release();
	}
}

void ScreenBase::release()
{
	// Leaving for good can reach this twice, at the start of the transition and at the cleanup;
	// only the first counts.
	if (std::exchange(hasLeft, true)) {
		return;
	}
	dtor();
	work.endLife();
	// Spinners are ended one by one before the map is cleared, or a beginRequest would be left
	// without its endRequest.
	for (auto& [reply, waiting] : asked) {
		setSpinner(waiting, false);
	}
	asked.clear();
}

void ScreenBase::dtor()
{
	// lifeOf sets this flag whenever something is tied to a life. Such a screen has its work ended
	// by release, so it gets no warning for lacking a dtor of its own.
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

void ScreenBase::onRelease(Widget& widget, const Tap& tap, std::function<void()> action)
{
	widget.setTouchEnabled(true);
	widget.setTakesQuickTaps(false);
	if (!tap.guideKey.empty()) {
		GuideControls::getInstance().registWiget(widget, tap.guideKey);
	}
	widget.onTouch([action = std::move(action), tap](Widget& touched, TouchPhase phase) {
		if (tap.light) {
			tap.light->setVisible(phase == TouchPhase::Began || phase == TouchPhase::Moved);
		}
		if (phase == TouchPhase::Ended) {
			SoundManager::getInstance().play(tap.sound);
			runFor(touched, action);
			if (!tap.guideKey.empty()) {
				GuideHandler::getInstance().reportClick(tap.guideKey);
			}
		}
	});
}

void ScreenBase::onRepeat(Widget& widget, const Tap& tap, std::function<void()> action)
{
	onRelease(widget, tap, std::move(action));
	// Has to follow onRelease, which turns quick taps off.
	widget.setTakesQuickTaps(true);
}

void ScreenBase::listen(EventProtocol& source, std::string_view event, EventProtocol::Listener listener)
{
	const auto call = [this, listener = std::move(listener)](const Event& raised) {
		// Stays GoOn if the listener throws.
		Event::Answer answer = Event::GoOn;
		runFor(self, [&] { answer = listener(raised); });
		return answer;
	};
	source.addEventListener(event, call, lifeOf(work));
}

void ScreenBase::listen(std::string_view event, std::function<void()> listener)
{
	engine::events().listen(
	    event, [this, listener = std::move(listener)](const engine::Value&) { runFor(self, listener); }, 1,
	    lifeOf(work));
}

void ScreenBase::follow(std::vector<PlayerValue> fields, std::function<void()> call)
{
	InteractUser& player = InteractUser::getInstance();
	const auto read = [fields = std::move(fields), &player] {
		std::vector<engine::Value> values;
		for (const PlayerValue& field : fields) {
			values.push_back(field(player.record()));
		}
		return values;
	};
	call();
	// The first values are read after the first call, so changes that the call itself makes don't
	// trigger it again.
	listen(player, InteractUser::RECORD_CHANGED, [read, call = std::move(call), known = read()]() mutable {
		// exchange returns the old values while `known` already holds the new ones. If coin goes
		// from 5 to 7, {5} differs from {7} and the function is called; a later change of other
		// fields compares {7} with {7} and is ignored.
		if (std::exchange(known, read()) != known) {
			call();
		}
	});
}

void ScreenBase::showDuring(std::string_view name, int em_activity)
{
	const auto update = [&note = control(name), em_activity] {
		note.setVisible(Utils::checkActivityExist(em_activity));
	};
	update();
	every(1, update);
}

engine::Handle ScreenBase::every(double period, std::function<void()> call)
{
	return engine::scheduler().every(
	    period, [this, call = std::move(call)] { runFor(self, call); }, lifeOf(work));
}

engine::Handle ScreenBase::once(double delay, std::function<void()> call)
{
	return engine::scheduler().once(
	    delay, [this, call = std::move(call)] { runFor(self, call); }, lifeOf(work));
}

void ScreenBase::poll(double period, std::function<bool()> question)
{
	poll(period, std::numeric_limits<int>::max(), std::move(question));
}

void ScreenBase::poll(double period, int ticks, std::function<bool()> question, std::function<void()> giveUp)
{
	// The callback has to cancel its own timer, but the handle exists only once every() has
	// returned, so both share a place for it.
	const auto timer = std::make_shared<engine::Handle>();
	*timer = every(period, [timer, ticks, question = std::move(question), giveUp = std::move(giveUp)]() mutable {
		// With 3 ticks, the question is asked on the first and second, and the third gives up
		// without asking. With 1 tick it is never asked.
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
	return engine::whileAlive(lifeOf(work), [this, call = std::move(call)] { runFor(self, call); });
}

bool ScreenBase::ask(Request request, std::function<void(const Event&)> onSuccess, Refusal refusal)
{
	return ask(std::move(request), {.onSuccess = std::move(onSuccess), .refusal = refusal});
}

bool ScreenBase::ask(Request request, Answer answer)
{
	const std::string name(request.reply);
	if (asked.contains(name)) {
		return false;
	}
	const Sent sent = request.send();
	if (sent == Sent::Unsupported) {
		showCommonTip(LocaleGlobal::FUNNOTOPEN);
	}
	// Without a connection, only a request that must arrive is kept; it then waits for reconnect
	// to send it, although this call returns false.
	if (sent == Sent::Unsupported || (sent == Sent::NotConnected && !answer.mustArrive)) {
		return false;
	}
	// References into a std::map stay valid while other entries come and go, so the callbacks
	// below may hold this one until it is erased.
	Waiting& waiting = asked[name];
	waiting.request = request;
	waiting.answer = std::move(answer);
	if (waiting.answer.changes) {
		waiting.before = waiting.answer.changes(InteractUser::getInstance().record());
	}
	setSpinner(waiting, sent == Sent::Yes);

	// The callbacks below are bound to the entry's own life, not the screen's, so they end
	// together with the request.
	const engine::Life life = lifeOf(waiting.life);
	request.family->addEventListener(
	    request.reply, [this, &waiting](const Event& reply) { finish(waiting, reply); }, life);
	EventManager::getInstance().addEventListener(
	    EventManager::ERROR_NETWORk, [this, &waiting] { loseConnection(waiting); }, life);
	if (waiting.outlastsConnection()) {
		HandlerCache::getInstance().add([this, &waiting] { reconnect(waiting); }, life);
	}
	return sent == Sent::Yes;
}

void ScreenBase::finish(Waiting& waiting, const Event& reply)
{
	// onEnd may close this screen.
	const engine::Life here = lifeOf(work);
	// The entry is erased in here, so `waiting` must not be used afterwards. The returned answer
	// keeps the callbacks alive.
	const Answer answer = end(waiting);
	const auto& call = refused(reply, answer.refusal) ? answer.onRefusal : answer.onSuccess;
	if (call && here) {
		runFor(self, [&] { call(reply); });
	}
}

Answer ScreenBase::end(Waiting& waiting)
{
	setSpinner(waiting, false);
	Answer answer = std::move(waiting.answer);
	asked.erase(asked.find(waiting.request.reply));
	if (answer.onEnd) {
		// Runs after the entry is gone, so onEnd can send the same request again without being
		// turned away as a duplicate.
		runFor(self, answer.onEnd);
	}
	return answer;
}

void ScreenBase::loseConnection(Waiting& waiting)
{
	// A request that outlasts the connection keeps its entry and only loses the spinner; others
	// end here with onEnd alone.
	if (waiting.outlastsConnection()) {
		setSpinner(waiting, false);
	} else {
		end(waiting);
	}
}

void ScreenBase::reconnect(Waiting& waiting)
{
	const PlayerValue& changes = waiting.answer.changes;
	// If money was 100 at sending and is 80 now, the action was done and counts as answered. If it
	// is still 100, the request is sent again when it must arrive, and otherwise dropped.
	if (changes && !(changes(InteractUser::getInstance().record()) == waiting.before)) {
		finish(waiting, {waiting.request.reply});
	} else if (waiting.answer.mustArrive) {
		// If sending fails again, the entry stays without a spinner until the next reconnection.
		setSpinner(waiting, waiting.request.send() == Sent::Yes);
	} else {
		end(waiting);
	}
}

// The spinner covers the whole screen, whichever of its panels has sent the request.
void ScreenBase::setSpinner(Waiting& waiting, bool isWaiting)
{
	const bool isShown = isWaiting && waiting.answer.showsSpinner;
	// Only a real change gets past this, which keeps the calls to WaitingBar in pairs even when a
	// spinner is turned off twice.
	if (std::exchange(waiting.hasSpinner, isShown) == isShown) {
		return;
	}
	if (!isShown) {
		return WaitingBar::endRequest();
	}
	WaitingBar::beginRequest(screenOf(self));
}
