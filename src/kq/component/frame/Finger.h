#pragma once

#include "engine/Controls.h"

// A hand that points at a control. It belongs into a layer that fills the window.
class Finger : public engine::Panel {
public:
	Finger();
	void pointAt(const engine::Node& control);
};
