#pragma once

#include "engine/Widget.h"

#include <memory>

// The buttons for a hero's special properties, such as luck.
class PropUnit {
public:
	// Creates the button of a property (EMPropType). It tells what the property does for as long as it is held.
	static std::shared_ptr<engine::Widget> create(int em_propType, int level);
};
