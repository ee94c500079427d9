#pragma once

#include <string>

// The player's switches for music, effects and the sight of other players. Each is kept as "on" or "off".
class DataManager {
public:
	static DataManager& getInstance();

	// As the player left them on this device.
	void initMusic() { apply(""); }
	// The copies that belong to one account on one server carry both behind the setting's name.
	void apply(const std::string& owner);
};
