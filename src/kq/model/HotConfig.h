#pragma once

#include "engine/Value.h"

#include <string>
#include <string_view>

// The configuration file that updates can replace. It names the login server and switches features on and off.
class HotConfig {
public:
	static HotConfig& getInstance();
	HotConfig();

	// The content of the file. `host` is the entry of the chosen login server. Missing switches are off.
	const engine::Value& values() const { return config; }
	// Why the game can't start with the file; empty if it can.
	const std::string& mistake() const { return wrong; }
	// For the rest of this run.
	void switchOff(std::string_view name) { config.set(name, false); }

private:
	engine::Value config;
	std::string wrong;
};
