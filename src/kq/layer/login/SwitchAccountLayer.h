#pragma once

#include "kq/layer/Layer.h"

// Where the player signs in, or changes to another account.
class SwitchAccountLayer : public Layer {
public:
	SwitchAccountLayer();

private:
	void dtor() override {}
	void addSwitchAccountLayer();
};
