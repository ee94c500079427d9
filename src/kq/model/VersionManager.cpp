/*
 * Fetches a text over HTTP and reduces the outcome to a flag and a body, and keeps a device code
 * in the store, which is made when it is first asked for.
 */
#include "kq/model/VersionManager.h"

#include "engine/Clock.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Store.h"

#include <random>

namespace {

constexpr const char* key = "deviceCode";

} // namespace

VersionManager& VersionManager::getInstance()
{
	return engine::single<VersionManager>();
}

void VersionManager::getRemoteInfoAsync(const std::string& url, Answer callback, engine::Life owner)
{
	const auto answered = [callback = std::move(callback)](bool done, int status, const std::string& body) {
		// A 204 counts as success and may bring an empty text, so callers must look at the flag,
		// not at the text.
		const bool ok = done && status >= 200 && status <= 206;
		if (!ok) {
			engine::log("no remote version file, status " + std::to_string(status));
		}
		callback(ok, ok ? body : "");
	};
	engine::http().getSecurely(url, answered, std::move(owner));
}

std::string VersionManager::getDeviceCode()
{
	if (engine::store().text(key).empty()) {
		setDeviceCode();
	}
	return engine::store().text(key);
}

// Devices that start in the same second need different codes. The client's own random numbers are seeded with the time
// and would be equal.
void VersionManager::setDeviceCode()
{
	std::random_device source;
	std::string code = std::to_string(engine::deviceClock().now());
	// Both ends of each range are included and all numbers have four digits, so the time is
	// followed by, for example, "-2048-4096-8192".
	for (const auto& [lowest, highest] : {std::pair(1000, 3332), {3333, 6665}, {6666, 9999}}) {
		code += "-" + std::to_string(std::uniform_int_distribution(lowest, highest)(source));
	}
	engine::log("device code " + code);
	// Replaces a code that is already stored, so a direct call gives the device a new identity.
	engine::store().set(key, code);
}
