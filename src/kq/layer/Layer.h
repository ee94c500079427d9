#pragma once

#include "kq/layer/ScreenBase.h"

// The base of every full screen, dialog and overlay.
class Layer : public engine::Layer, public ScreenBase {
public:
	Layer() : ScreenBase(static_cast<engine::Node&>(*this), "Layer") {}

protected:
	void handle(engine::NodeEvent event) override;
};
