#pragma once

#include "host/EffectLook.h"

#include "engine/Node.h"

#include <memory>
#include <string>
#include <string_view>

// An animated effect of the user interface, with its origin at its centre. Each action takes a second.
class UIEffect : public engine::Node {
public:
	UIEffect(std::string_view effect, std::string_view action, bool loops, std::string_view endEvent);

	// Ends the effect and removes it. May be called from a listener of its end event.
	void setExpired(bool expired);

	const std::string effect;
	const std::string action;

	void draw(engine::Canvas& canvas) const override;

protected:
	double seconds = 0; // since the effect began
	double round = 0;   // the share of the action that has passed

private:
	void advance(double elapsed);

	const EffectLook look;
	const bool loops;
	const std::string endEvent;
	bool ended = false;
};

class ZKUIDisplayAPI {
public:
	// Creates an effect that plays the action. Its end event, if any, is raised when the action ends, or after each
	// round if it loops. An effect that doesn't loop keeps showing its last frame.
	static std::shared_ptr<UIEffect> createWithName(std::string_view effect, std::string_view action, bool loops,
	                                                std::string_view endEvent = "");
};
