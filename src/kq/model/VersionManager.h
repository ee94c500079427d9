#pragma once

#include "engine/Life.h"

#include <functional>
#include <string>

// What the start asks about the version, and the code by which a tester's device is known.
class VersionManager {
public:
	static VersionManager& getInstance();

	// Without an answer from the web server `ok` is false and the text "".
	using Answer = std::function<void(bool ok, const std::string& text)>;
	void getRemoteInfoAsync(const std::string& url, Answer callback, engine::Life owner);

	// Made when it is asked for the first time, and kept as long as the client is installed.
	std::string getDeviceCode();
	void setDeviceCode();
};
