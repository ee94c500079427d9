#pragma once

#include "api/EventProtocol.h"

#include "engine/Widget.h"

#include <memory>

// Where screens and the new-player guide meet: screens report what the player does, the guide keeps taps away while it
// waits for something.
class GuideHandler : public EventProtocol {
public:
	static constexpr const char* EVENT_WIDGET_CLICK = "EVENT_WIDGET_CLICK";
	static constexpr const char* EVENT_TALK_OVER = "EVENT_TALK_OVER";
	static constexpr const char* EVENT_TIME_OVER = "EVENT_TIME_OVER";
	static constexpr const char* EVENT_DONE = "EVENT_DONE";
	static constexpr const char* EVENT_ANIMATION_OVER = "EVENT_ANIMATION_OVER";

	static GuideHandler& getInstance();

	// The player has tapped the control that is registered under this key.
	void reportClick(const std::string& key);

	bool isInGuide = false;
	// What the guide points at; none while it looks for that.
	std::weak_ptr<engine::Widget> widget;

	// A dialog that must be answered first takes the guide out of the way, and gives it back when it closes.
	void setWidgetTouchEnabled(bool enabled);

	void addTouchMask();
	void removeTouchMask();

private:
	engine::Node* touchMask = nullptr;
	bool suspended = false;
};
