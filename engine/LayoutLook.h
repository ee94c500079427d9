#pragma once

#include "engine/LayoutWords.h"

namespace engine {

class Widget;

// A key of layout files that changes how a control looks or behaves.
struct LookKey {
	Accepts accepts;
	void (*apply)(Widget& widget, const Value& value);
};

// Null if no key for the look has this name.
const LookKey* findLookKey(std::string_view name);

} // namespace engine
