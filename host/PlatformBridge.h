#pragma once

#include "engine/Value.h"

#include <optional>
#include <string_view>
#include <vector>

// Static methods of the host application's own code on a phone.
class PlatformBridge {
public:
	// The bridge of the platform that the client runs on; none on a desktop.
	static PlatformBridge* ofThisPlatform();

	// The method's answer; none when the call failed.
	std::optional<engine::Value> call(std::string_view className, std::string_view method,
	                                  const std::vector<engine::Value>& arguments = {});
};
