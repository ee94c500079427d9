#include "host/PlatformBridge.h"

#include "host/Device.h"

#include "engine/Director.h"
#include "engine/Scheduler.h"
#include "engine/Single.h"

#include <cctype>

using engine::Value;

namespace {

// Letters, digits and the four marks that an address may hold stay as they are.
std::string percentEncoded(const std::string& text)
{
	std::string encoded;
	for (const char letter : text) {
		const auto byte = static_cast<unsigned char>(letter);
		if (std::isalnum(byte) || letter == '-' || letter == '_' || letter == '.' || letter == '~') {
			encoded += letter;
		} else {
			constexpr char digits[] = "0123456789ABCDEF";
			encoded += {'%', digits[byte >> 4], digits[byte & 15]};
		}
	}
	return encoded;
}

// The commands that end in a report of the publisher's platform.
void command(std::int64_t code)
{
	constexpr std::int64_t signIns[] = {98, 101, 102};
	if (std::ranges::find(signIns, code) != std::end(signIns)) {
		engine::scheduler().once(device().answerAfter, [] {
			if (const auto report = device().onPublisherReport) {
				report(device().nextPublisherReport);
			}
		});
	}
}

} // namespace

PlatformBridge* PlatformBridge::ofThisPlatform()
{
	using engine::Platform;
	const Platform platform = engine::director().platform;
	const bool phone = platform == Platform::Android || platform == Platform::IPhone || platform == Platform::IPad;
	return phone ? &engine::single<PlatformBridge>() : nullptr;
}

std::optional<Value> PlatformBridge::call(std::string_view, std::string_view method,
                                          const std::vector<Value>& arguments)
{
	Device& phone = device();
	phone.calls.emplace_back(method);
	if (!phone.bridgeAnswers) {
		return std::nullopt;
	}
	const Value first = arguments.empty() ? Value() : arguments.front();
	if (method == "_getVersionCode") {
		return phone.versionCode;
	}
	if (method == "_getPackageName") {
		return phone.packageName;
	}
	if (method == "_getDeviceName") {
		return phone.name;
	}
	if (method == "_getIMSI") {
		return phone.subscriberId;
	}
	if (method == "_getIMEI") {
		return phone.equipmentId;
	}
	if (method == "_encodeURI") {
		return percentEncoded(first.text());
	}
	if (method == "addTowNumber") {
		phone.calls.back() += " " + std::to_string(first.integer());
		command(first.integer());
		return 0;
	}
	if (method == "logLevelUp" || method == "Logout" || method == "initGoogleConversionTrackingSDK") {
		return 0;
	}
	return std::nullopt;
}
