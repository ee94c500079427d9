#pragma once

#include "engine/Node.h"

#include <memory>
#include <string>
#include <string_view>

// An animated effect of the interface, with its origin at its centre.
//
// Without its picture files an effect is a ring of sparks that turns and pulses once a second, in a colour of its
// own.
class UIEffect : public engine::Node {
public:
	UIEffect(std::string_view effect, std::string_view action, bool loops, std::string_view endEvent);

	// Ends the effect and removes it, also from inside its own end event.
	void setExpired(bool expired);

	const std::string effect;
	const std::string action;

	void draw(engine::Canvas& canvas) const override;

private:
	void advance(double elapsed);

	bool loops;
	std::string endEvent;
	double passed = 0;
	bool ended = false;
};

class ZKUIDisplayAPI {
public:
	// Plays the action at once. An effect that does not loop raises its end event when it ends and then keeps its last
	// picture; a looping one raises it at the end of each round. Who is removed earlier raises none.
	static std::shared_ptr<UIEffect> createWithName(std::string_view effect, std::string_view action, bool loops,
	                                                std::string_view endEvent = "");
};
