/*
 * Answers the client's calls by the name of the method, with values taken from device(). On a
 * phone each call is recorded before it is answered, so the record also holds those that fail.
 * Some methods do more than answer: one reports the user afterwards through a callback, another
 * writes to the log.
 */
#include "host/PlatformBridge.h"

#include "host/Device.h"

#include "engine/Director.h"
#include "engine/Http.h"
#include "engine/Log.h"

#include <map>

using engine::Value;

namespace {

void reportPlatformUser()
{
	// The handler is looked up when this runs, not when the client calls, so one that is set in
	// between still gets the report.
	if (const auto report = device().onPublisherReport) {
		report(device().nextPublisherReport);
	}
}

std::optional<Value> answerOf(std::string_view method, const Value& argument)
{
	// The method starts the publisher's sign-in, except with this command, which starts the tracking of advertisements.
	constexpr int trackAdvertisements = 110;
	if (method == "addTowNumber" && argument != trackAdvertisements) {
		answerLater(reportPlatformUser);
	}
	if (method == "Logout") {
		engine::log(argument.text());
	}
	const Device& phone = device();
	// Built anew for each call, because it holds the device's present values and the encoded
	// argument. All entries are evaluated whichever method is called, so argument.text() also runs
	// for numbers and for a missing argument.
	const std::map<std::string_view, Value> answers = {
	    {"_getVersionCode", phone.versionCode},
	    {"_getPackageName", phone.packageName},
	    {"_getDeviceName", phone.name},
	    {"_getIMSI", phone.subscriberId},
	    {"_getIMEI", phone.equipmentId},
	    {"_encodeURI", engine::addressPart(argument.text())},
	    {"addTowNumber", 0},
	    {"Logout", 0},
	    {"logLevelUp", 0},
	    {"initGoogleConversionTrackingSDK", 0},
	};
	const auto answer = answers.find(method);
	return answer == answers.end() ? std::nullopt : std::optional(answer->second);
}

} // namespace

bool PlatformBridge::isPhone()
{
	using engine::Platform;
	const Platform platform = engine::director().platform;
	return platform == Platform::Android || platform == Platform::IPhone || platform == Platform::IPad;
}

std::optional<Value> PlatformBridge::call(std::string_view method, const std::vector<Value>& arguments)
{
	if (!isPhone()) {
		return std::nullopt;
	}
	// Only the first argument is used; the others are neither passed on nor recorded.
	const Value argument = arguments.empty() ? Value() : arguments.front();
	const bool isNumber = argument.kind() == Value::Kind::Number;
	// The number 110 for "addTowNumber" is recorded as "addTowNumber 110". Any other kind of
	// argument leaves just the name of the method.
	const std::string call = std::string(method) + (isNumber ? " " + std::to_string(argument.integer()) : "");
	device().calls.push_back(call);
	const auto answer = device().bridgeAnswers ? answerOf(method, argument) : std::nullopt;
	// The answer itself isn't logged because it may identify the player.
	engine::log(call + (answer ? " answered" : " failed"));
	return answer;
}
