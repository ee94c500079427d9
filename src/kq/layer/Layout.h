#pragma once

#include "kq/layer/ScreenBase.h"

#include "engine/Controls.h"

// The base of panels and cells inside a screen.
class Layout : public engine::Panel, public ScreenBase {
public:
	Layout() : ScreenBase(static_cast<engine::Node&>(*this), "Layout") {}
};
