#pragma once

#include "engine/Controls.h"

// A hand that points at a control, also after the window has changed its size. It belongs into a layer that fills the
// window.
class Finger : public engine::Panel {
public:
	Finger();
	void pointAt(const engine::Node& control);

private:
	const engine::Node* shown = nullptr;
	engine::Life shownLife;
};
