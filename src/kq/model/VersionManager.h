#pragma once

#include "engine/Life.h"

#include <functional>
#include <string>

// Fetches the file that tells which versions may be played, and identifies the device, so that testers can be listed.
class VersionManager {
public:
	static VersionManager& getInstance();

	// After a failure `ok` is false and the text is empty.
	using Answer = std::function<void(bool ok, const std::string& text)>;
	void getRemoteInfoAsync(const std::string& url, Answer callback, engine::Life owner);

	// Created on the first call and kept as long as the client is installed.
	std::string getDeviceCode();
	void setDeviceCode();
};
