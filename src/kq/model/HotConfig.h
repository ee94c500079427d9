#pragma once

#include "engine/Value.h"

#include <string>
#include <string_view>

// The small file that names the login server and switches single features off, as the latest update has left it.
class HotConfig {
public:
	static HotConfig& getInstance();
	HotConfig();

	// All that the file says. `host` is the entry of the server to sign in to; absent switches count as off.
	const engine::Value& values() const { return config; }
	// Empty, or why the game can't start with it.
	const std::string& mistake() const { return wrong; }
	// The store's editions are played without the on-screen joystick from role creation on.
	void switchOff(std::string_view name) { config.set(name, false); }

private:
	engine::Value config;
	std::string wrong;
};
