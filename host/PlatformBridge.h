#pragma once

#include "engine/Value.h"

#include <optional>
#include <string_view>
#include <vector>

// The host application's own code on a phone.
class PlatformBridge {
public:
	static bool isPhone();
	// The answer of one of its static methods; none when the call failed, and on a desktop, which has no such code.
	static std::optional<engine::Value> call(std::string_view method, const std::vector<engine::Value>& arguments = {});
};
