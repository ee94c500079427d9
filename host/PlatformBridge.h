#pragma once

#include "engine/Value.h"

#include <optional>
#include <string_view>
#include <vector>

// Calls from the client to the host application's platform code on phones.
class PlatformBridge {
public:
	static bool isPhone();
	// Calls a static method. Returns none if the call fails, and always on a desktop.
	static std::optional<engine::Value> call(std::string_view method, const std::vector<engine::Value>& arguments = {});
};
