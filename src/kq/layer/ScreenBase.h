#pragma once

#include "api/EventProtocol.h"
#include "kq/interact/Refused.h"
#include "kq/interact/player/PlayerValue.h"
#include "kq/layer/ClickSound.h"
#include "vtk/interact/Request.h"

#include "engine/Scheduler.h"
#include "engine/Widget.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class User;

// What a tap on a control does besides its action.
struct Tap {
	Tap(ClickSound sound = ClickSound::Button, std::string guideKey = "", engine::Widget* light = nullptr)
	    : sound(sound), guideKey(std::move(guideKey)), light(light)
	{
	}

	ClickSound sound;
	// The new-player guide finds the control by this key and hears of the tap.
	std::string guideKey;
	// Shown while the finger is on the control. It belongs to the same layout.
	engine::Widget* light;
};

// What a screen does once a request has been answered. Every part may be left out.
struct Answer {
	std::function<void(const Event& reply)> onSuccess = nullptr;
	// Called after the player has been told of the refusal.
	std::function<void(const Event& reply)> onRefusal = nullptr;
	// Called before the others, and also when the connection is lost before the reply.
	std::function<void()> onEnd = nullptr;
	Refusal refusal = Refusal::Toast;
	// Sends the request again after every reconnection until the reply comes: for results that must not be lost.
	bool mustArrive = false;
	// For purchases and other actions that must not be repeated by mistake: a field of the player's record that the
	// action changes, or a function that computes a value from the record. If the connection is lost before the reply,
	// the record that the server sends after the reconnection tells whether the action was done. Then onSuccess is
	// called with an event that has no values; otherwise only onEnd is called, and the player can decide anew. Together
	// with mustArrive, the request is sent again only if the action was not done.
	//
	//	ask(InteractInfo::getInstance().buyLife(), {.onSuccess = tell, .changes = &User::money});
	PlayerValue changes = nullptr;
	bool showsSpinner = true;
};

// What screens, panels and scenes have in common: hooks into their lifecycle, access to their controls, and listeners,
// timers and requests that end when they leave for good. While another scene covers them, these go on. A screen whose
// callback throws an exception is closed.
class ScreenBase {
public:
	virtual ~ScreenBase() = default;
	ScreenBase(const ScreenBase&) = delete;
	ScreenBase& operator=(const ScreenBase&) = delete;

	// Runs the action when the control is tapped.
	static void onRelease(engine::Widget& widget, const Tap& tap, std::function<void()> action);
	static void onRelease(engine::Widget& widget, std::function<void()> action)
	{
		onRelease(widget, Tap(), std::move(action));
	}
	// The same for a control that people tap many times in a row, such as the button for the next level of a hero. Of
	// others, the second tap of a double click doesn't count. While the player can't afford the next step, call
	// setTakesQuickTaps(false), so that the second tap opens no offer and doesn't complain.
	static void onRepeat(engine::Widget& widget, const Tap& tap, std::function<void()> action);

protected:
	ScreenBase(engine::Node& self, const char* kind);

	virtual void onEnter() {}
	virtual void onEnterTransitionFinish() {}
	virtual void OnExit() {}
	// Called when the screen starts to leave for good. It still has all its controls.
	virtual void dtor();

	// Adds the controls of a layout file, named without folder and extension.
	engine::Widget& addLayout(std::string_view layout, int z = 0);

	// The first control with this name, which the layout must have.
	template <class T = engine::Widget>
	T& control(std::string_view name)
	{
		return engine::control<T>(self, name);
	}
	// Null if the layout has no such control.
	template <class T = engine::Widget>
	T* findControl(std::string_view name)
	{
		return engine::findControl<T>(self, name);
	}

	void onRelease(std::string_view name, const Tap& tap, std::function<void()> action)
	{
		onRelease(control(name), tap, std::move(action));
	}
	void onRelease(std::string_view name, std::function<void()> action) { onRelease(control(name), std::move(action)); }
	void onRepeat(std::string_view name, const Tap& tap, std::function<void()> action)
	{
		onRepeat(control(name), tap, std::move(action));
	}
	void onRepeat(std::string_view name, std::function<void()> action) { onRepeat(name, Tap(), std::move(action)); }

	void listen(EventProtocol& source, std::string_view event, EventProtocol::Listener listener);
	// For events of the host, such as the end of a fight.
	void listen(std::string_view event, std::function<void()> listener);
	// Calls the function now, and again whenever one of these fields of the player's record has changed:
	//
	//	follow({&User::coin, &User::money}, [this] { refresh(); });
	void follow(std::vector<PlayerValue> fields, std::function<void()> call);
	// Shows the control while an activity of this kind (EMActivity) runs.
	void showDuring(std::string_view name, int em_activity);
	engine::Handle every(double period, std::function<void()> call);
	engine::Handle once(double delay, std::function<void()> call);
	// Asks the question periodically until the answer is true.
	void poll(double period, std::function<bool()> question);
	// The same for a limited time. The last tick calls `giveUp` in place of asking.
	void poll(double period, int ticks, std::function<bool()> question, std::function<void()> giveUp = nullptr);
	// Wraps a function for others to call; it does nothing once this screen has left.
	std::function<void()> whileHere(std::function<void()> call);

	// Sends a request and waits for its reply behind the spinner. The player is told of a refusal. While a request
	// waits, further ones with the same reply are not sent. Returns whether the request was sent.
	//
	//	ask(InteractPve::getInstance().openCopyBox(chapter, chest),
	//	    [this](const Event& reply) { floatRewards(reply["rewards"]); });
	bool ask(Request request, std::function<void(const Event& reply)> onSuccess, Refusal refusal = Refusal::Toast);
	bool ask(Request request, Answer answer);

	virtual void handle(engine::NodeEvent event);

private:
	// A request without a reply so far.
	struct Waiting {
		Request request = {};
		Answer answer = {};
		// What answer.changes was when the request was sent.
		engine::Value before;
		bool hasSpinner = false;
		engine::Living life;

		bool outlastsConnection() const { return answer.mustArrive || answer.changes; }
	};

	void finish(Waiting& waiting, const Event& reply);
	// Forgets the request and returns what was to follow.
	Answer end(Waiting& waiting);
	void loseConnection(Waiting& waiting);
	// By now, the player's record tells whether the server has done what was asked.
	void reconnect(Waiting& waiting);
	void setSpinner(Waiting& waiting, bool isWaiting);
	void release();
	engine::Life lifeOf(const engine::Living& work);

	engine::Node& self;
	const char* const kind;
	engine::Living work;
	// By the names of their replies' events.
	std::map<std::string, Waiting, std::less<>> asked;
	bool hasStartedSomething = false;
	bool hasLeft = false;
};
