/*
 * Keeps three on/off settings in the store and passes them to the host's game data cache. Each
 * setting has two entries, one under its plain name for the device and one under a name with
 * account and server. Choices go to both entries, while isOn reads the account's. The switches
 * table ties each name to the setter that applies it.
 */
#include "kq/model/DataManager.h"

#include "kq/model/hub/RememberedLogin.h"
#include "kq/sdk/calljava.h"

#include "host/ZKGameDataCache.h"

#include "engine/Single.h"
#include "engine/Store.h"

#include <algorithm>

namespace {

struct Switch {
	std::string_view setting;
	void (ZKGameDataCache::*turn)(bool isOn);
};

constexpr Switch switches[] = {{"MusicEnable", &ZKGameDataCache::setMusicEnable},
                               {"EffectEnable", &ZKGameDataCache::setEffectEnable},
                               {"OtherRoleVisible", &ZKGameDataCache::setOtherRoleVisible}};

// For the account "abc" on server "12", the music setting is stored as "MusicEnableabc12". While
// neither is remembered, the name is that of the device's entry.
std::string nameForAccount(std::string_view setting)
{
	const auto login = RememberedLogin::getLoginInfo();
	return std::string(setting) + login.account + login.serverId;
}

// Settings are stored as "on" or "off". They are on until the player switches them off.
void turn(const Switch& one, const std::string& name)
{
	// A missing entry is written as "on" and also applied as on, because the empty text differs
	// from "off". So a new account starts with everything on, even if the device's entry says
	// "off".
	const std::string kept = engine::store().text(name);
	if (kept.empty()) {
		engine::store().set(name, "on");
	}
	(ZKGameDataCache::getInstance().*one.turn)(kept != "off");
}

} // namespace

DataManager& DataManager::getInstance()
{
	return engine::single<DataManager>();
}

void DataManager::initMusic()
{
	for (const Switch& one : switches) {
		turn(one, std::string(one.setting));
	}
}

void DataManager::applyAccount()
{
	for (const Switch& one : switches) {
		turn(one, nameForAccount(one.setting));
	}
}

bool DataManager::isOn(std::string_view setting) const
{
	return engine::store().text(nameForAccount(setting)) != "off";
}

// The setting must be one of the names in the switches table, because the entry found there is
// used without a check for the end.
void DataManager::set(std::string_view setting, bool isOn)
{
	const char* const value = isOn ? "on" : "off";
	engine::store().set(std::string(setting), value);
	engine::store().set(nameForAccount(setting), value);
	(ZKGameDataCache::getInstance().*std::ranges::find(switches, setting, &Switch::setting)->turn)(isOn);
}

void BridgeTurnMusic(const std::string& state)
{
	calljava::Logout("BridgeTurnMusic " + state);
	const std::string kept = engine::store().text(nameForAccount("MusicEnable"));
	// Without an entry for the account the music is left as it is. Otherwise both have to say
	// "on": a stored "off" wins over the host's "on", and the host's "off" silences the music
	// without changing the entry.
	if (!kept.empty()) {
		ZKGameDataCache::getInstance().setMusicEnable(kept == "on" && state == "on");
	}
}
