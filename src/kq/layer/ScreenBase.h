#pragma once

#include "api/EventProtocol.h"
#include "kq/interact/Refused.h"
#include "kq/layer/ClickSound.h"
#include "vtk/interact/Request.h"

#include "engine/Scheduler.h"
#include "engine/Widget.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

// What full screens, panels and scenes have in common. All that one of them starts here is its own and ends when it
// leaves for good; while another scene covers it, it goes on.
class ScreenBase {
public:
	virtual ~ScreenBase() = default;
	ScreenBase(const ScreenBase&) = delete;
	ScreenBase& operator=(const ScreenBase&) = delete;

	// On release, with its sound: what a button does.
	static void onRelease(engine::Widget& widget, ClickSound sound, std::function<void()> action);
	static void onRelease(engine::Widget& widget, std::function<void()> action)
	{
		onRelease(widget, ClickSound::Button, std::move(action));
	}

protected:
	ScreenBase(engine::Node& self, const char* kind);

	// The road through the tree.
	virtual void onEnter() {}
	virtual void onEnterTransitionFinish() {}
	virtual void OnExit() {}
	// The screen begins to leave and still has all its controls.
	virtual void dtor();

	// Puts up the controls of a layout file, named without folder and ending.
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

	void onRelease(std::string_view name, ClickSound sound, std::function<void()> action)
	{
		onRelease(control(name), sound, std::move(action));
	}
	void onRelease(std::string_view name, std::function<void()> action) { onRelease(control(name), std::move(action)); }

	void listen(EventProtocol& source, std::string_view event, EventProtocol::Listener listener);
	engine::Handle every(double period, std::function<void()> call);
	engine::Handle once(double delay, std::function<void()> call);
	// Asks again and again until the answer is true. The last tick gives up and asks no more.
	void poll(double period, int ticks, std::function<bool()> question, std::function<void()> giveUp = nullptr);
	// The function, for others to call; it does nothing once this has left.
	std::function<void()> whileHere(std::function<void()> call);

	// Sends a request of the player's and waits for its answer: the spinner is up meanwhile, a second tap sends
	// nothing, and a refusal is shown.
	//
	//	ask(InteractPve::PVE_OPENCOPYBOXRESPONSE, [this](InteractPve& pve) { return pve.openCopyBox(chapter, chest); },
	//		[this](const Event& reply) { floatRewards(reply["rewards"]); });
	template <class Send>
	void ask(std::string_view reply, Send send, std::function<void(const Event&)> onSuccess,
	         Refusal refusal = Refusal::Toast)
	{
		auto& family = decltype(familyOf(&Send::operator()))::type::getInstance();
		request(
		    family, reply, [&] { return send(family); }, std::move(onSuccess), refusal);
	}

	virtual void handle(engine::NodeEvent event);

private:
	template <class Send, class Family>
	static std::type_identity<Family> familyOf(Sent (Send::*)(Family&) const);

	void request(EventProtocol& family, std::string_view reply, const std::function<Sent()>& send,
	             std::function<void(const Event&)> onSuccess, Refusal refusal);
	void showSpinner();
	void release();
	engine::Life lifeOf(const engine::Living& work);

	engine::Node& self;
	const char* const kind;
	engine::Living work;
	// Requests without an answer yet, by the names of their replies.
	std::map<std::string, engine::Living, std::less<>> asked;
	bool hasStartedSomething = false;
	bool hasLeft = false;
};
