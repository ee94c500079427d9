#include "kq/model/DataManager.h"

#include "host/ZKGameDataCache.h"

#include "engine/Single.h"
#include "engine/Store.h"

DataManager& DataManager::getInstance()
{
	return engine::single<DataManager>();
}

void DataManager::apply(const std::string& owner)
{
	struct Switch {
		const char* key;
		void (ZKGameDataCache::*set)(bool);
	};
	constexpr Switch switches[] = {{"MusicEnable", &ZKGameDataCache::setMusicEnable},
	                               {"EffectEnable", &ZKGameDataCache::setEffectEnable},
	                               {"OtherRoleVisible", &ZKGameDataCache::setOtherRoleVisible}};
	for (const auto& [key, set] : switches) {
		const std::string name = key + owner;
		const std::string kept = engine::store().text(name);
		if (kept.empty()) {
			engine::store().set(name, "on");
		}
		if (kept.empty() || kept == "on" || kept == "off") {
			(ZKGameDataCache::getInstance().*set)(kept != "off");
		}
	}
}
