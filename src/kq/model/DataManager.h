#pragma once

#include <string>

// The player's settings for music, sound effects and whether other players are visible. Each is stored as "on" or
// "off".
class DataManager {
public:
	static DataManager& getInstance();

	// Applies the settings of this device.
	void initMusic() { apply(""); }
	// Applies the settings of one account on one server. Their names end with the owner's text.
	void apply(const std::string& owner);
};
