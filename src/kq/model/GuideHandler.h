#pragma once

#include "api/EventProtocol.h"

#include "engine/Widget.h"

#include <memory>

// Connects the screens with the new-player guide: screens report what the player taps, and the guide blocks all other
// taps while it waits for one.
class GuideHandler : public EventProtocol {
public:
	static constexpr const char* EVENT_WIDGET_CLICK = "EVENT_WIDGET_CLICK";
	static constexpr const char* EVENT_TALK_OVER = "EVENT_TALK_OVER";
	static constexpr const char* EVENT_TIME_OVER = "EVENT_TIME_OVER";
	static constexpr const char* EVENT_DONE = "EVENT_DONE";
	static constexpr const char* EVENT_ANIMATION_OVER = "EVENT_ANIMATION_OVER";

	static GuideHandler& getInstance();

	// The player has tapped the control with this key.
	void reportClick(const std::string& key);

	bool isInGuide = false;
	// The control that the guide points at; null while there is none.
	std::weak_ptr<engine::Widget> widget;

	// A dialog that must be answered before the guide goes on switches the guide off, and on again when it closes.
	void setWidgetTouchEnabled(bool enabled);

	void addTouchMask();
	void removeTouchMask();

private:
	engine::Node* touchMask = nullptr;
	bool suspended = false;
};
