#pragma once

#include <string>
#include <string_view>

// The player's settings for music, sound effects and whether other players are visible: "MusicEnable", "EffectEnable"
// and "OtherRoleVisible". Each account has its own ones on each server. The latest choice of any account is also that
// of the device, which holds until somebody has signed in.
class DataManager {
public:
	static DataManager& getInstance();

	// Applies the settings of this device.
	void initMusic();
	// Applies the settings of the account that has signed in.
	void applyAccount();

	// These read and change a setting of the account. A change works at once.
	bool isOn(std::string_view setting) const;
	void set(std::string_view setting, bool isOn);
};

// The host application calls this with "on" or "off". Music that the account has switched off stays off.
void BridgeTurnMusic(const std::string& state);
