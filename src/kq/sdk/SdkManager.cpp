/*
 * Settles the edition and the channel once, when the single manager is built, and later answers
 * questions about the device and sends reports about the player. Device data comes through
 * PlatformBridge, with a default where no answer comes. The role reports start from getTessom(),
 * which is null outside one edition, and take the role's data from the current user and login;
 * without a store or a user they send nothing.
 */
#include "kq/sdk/SdkManager.h"

#include "kq/interact/InteractUser.h"
#include "kq/model/hub/CurrentLogin.h"
#include "kq/sdk/SdkTables.h"
#include "kq/util/Globals.h"
#include "kq/util/Text.h"
#include "kq/util/Time.h"
#include "vtk/em/EMPackage.h"
#include "vtk/em/EMPlatformChannel.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Channels.h"
#include "host/PlatformBridge.h"
#include "host/Sdk.h"

#include "engine/Director.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Single.h"

using engine::Platform;
using engine::Value;

namespace {

// The first aggregator can replace the edition and the channel of the build.
template <class Enumeration>
std::optional<int> fromAgent(std::string_view what)
{
	// The result is empty when there is no agent or its parameter can't be read as JSON, so
	// callers add their own fallback with value_or().
	const StoreAgent* const agent = StoreAgent::getInstance();
	const auto parameter = agent ? engine::readJson(agent->getCustomParam()) : std::nullopt;
	return parameter ? Enumeration::byName((*parameter)[what].text()) : std::nullopt;
}

int editionOfBuild()
{
	// A package named by the agent wins over the one built in.
	const int edition = fromAgent<EMPackage>("package").value_or(Sdk::getEMPackage());
	engine::log("edition " + std::to_string(edition));
	return edition;
}

int channelOfBuild(int edition, const std::string& packageName)
{
	// The agent's channel wins over the edition's table. In the TESSOM edition a store recognised
	// by its package name wins over both, and a package that isn't listed leaves the channel as it
	// was.
	int channel = fromAgent<EMPlatformChannel>("channel").value_or(channelOfEdition(edition));
	if (edition == EMPackage::TESSOM) {
		channel = channelOfStore(packageName).value_or(channel);
	}
	engine::log("channel " + std::to_string(channel));
	return channel;
}

bool isAndroid()
{
	return engine::director().platform == Platform::Android;
}

// Only Android devices have these numbers.
std::string subscriberNumber(std::string_view method)
{
	// Other platforms aren't asked at all. They get the same default as an Android device that
	// gives no answer.
	return (isAndroid() ? PlatformBridge::call(method) : std::nullopt).value_or("10101").text();
}

// This store wants more data about a role than the others.
bool wantsRoleTimes(const SdkManager& device)
{
	return device.getPackageName() == "com.velmic.kq.uc";
}

std::string zoneName(const User& user)
{
	// Without a chosen server name the zone is called by the server's number, followed by the
	// localized suffix.
	const std::string& chosen = CurrentLogin::getInstance().serverName;
	return chosen.empty() ? Utils::textOf(user.server_id) + LocaleGlobal::SEVICEQU : chosen;
}

} // namespace

SdkManager& SdkManager::getInstance()
{
	return engine::single<SdkManager>();
}

// The header declares eMPackage before eMPlatformChannel, so the edition is ready when the channel
// is worked out from it. Swapping the declarations would pass on an unset number. getPackageName()
// already runs here, on a half-built object, so it must not read eMPlatformChannel.
SdkManager::SdkManager() : eMPackage(editionOfBuild()), eMPlatformChannel(channelOfBuild(eMPackage, getPackageName()))
{
}

int SdkManager::getVersionCode() const
{
	constexpr int unknown = 10101;
	return PlatformBridge::call("_getVersionCode").value_or(unknown).toInt();
}

std::string SdkManager::getPackageName() const
{
	const std::string name = PlatformBridge::call("_getPackageName").value_or("com.velmic.kq").text();
	// Two Android packages pass under another package's name. Since the constructor uses this
	// method too, the store lookup sees the replaced name.
	if (isAndroid() && name == "com.tencent.tmgp.nib") {
		return "com.tencent.tmgp.talp";
	}
	if (isAndroid() && name == "com.tencent.tmgp.gorm") {
		return "com.tencent.tmgp.pum";
	}
	return name;
}

std::string SdkManager::getDeviceName() const
{
	const auto answer = PlatformBridge::call("_getDeviceName");
	switch (engine::director().platform) {
	case Platform::Android: return answer.value_or("unknown android device").text();
	case Platform::IPhone:
	// Apple devices answer with a machine id, such as "iPhone4,1", which the table turns into
	// "iPhone 4s". Android's answer is used as it stands.
	case Platform::IPad: return std::string(nameOfMachine(answer.value_or("").text()));
	default: return "unknown device";
	}
}

std::string SdkManager::getIMSI() const
{
	return subscriberNumber("_getIMSI");
}

std::string SdkManager::getIMEI() const
{
	return subscriberNumber("_getIMEI");
}

std::string SdkManager::encodeURI(const std::string& text) const
{
	return PlatformBridge::call("_encodeURI", {text}).value_or("").text();
}

void SdkManager::logLevelUp(int level)
{
	// Just these two editions pass levels on to the host; in the others the call ends in the log.
	if (eMPackage == EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB ||
	    eMPackage == EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB2) {
		PlatformBridge::call("logLevelUp", {level});
	} else {
		engine::log("[warning]this edition reports no levels");
	}
}

void SdkManager::initGoogleConversionTrackingSDK()
{
	// Both conditions must hold: the switch is on and the platform isn't Android.
	if (globals().USE_GOOGLE_CONV && !isAndroid()) {
		PlatformBridge::call("initGoogleConversionTrackingSDK");
	} else {
		engine::log("no conversion tracking");
	}
}

void SdkManager::initFaceBookAds()
{
	if (!globals().USE_FACEBOOK_ADS) {
		engine::log("no Facebook advertisements");
		return;
	}
	SocialNetwork& network = SocialNetwork::getInstance();
	engine::log("Facebook SDK Version is: " + network.getSDKVersion());
	network.activateApp();
}

StoreHub* SdkManager::getTessom() const
{
	// The pointer doubles as the test for the edition, so callers check it for null and needn't
	// compare editions themselves.
	return eMPackage == EMPackage::TESSOM ? &engine::single<StoreHub>() : nullptr;
}

std::string SdkManager::getDataString() const
{
	const auto& user = InteractUser::getInstance().user;
	// Before a user is loaded the text is empty, which report() takes as the sign to send nothing.
	if (!user) {
		engine::log("there is no role to report yet");
		return "";
	}
	const std::string& guild = CurrentLogin::getInstance().guildName;
	// Numbers are turned into text first, so ids, level, balance and the rest all go out as
	// strings.
	Value role = Value::record({{"roleId", Utils::textOf(user->id)},
	                            {"roleName", user->name},
	                            {"roleLevel", Utils::textOf(user->level)},
	                            {"zoneId", Utils::textOf(user->server_id)},
	                            {"zoneName", zoneName(*user)},
	                            {"balance", Utils::textOf(user->money)},
	                            {"vip", Utils::textOf(user->vip)},
	                            {"partyName", guild.empty() ? "无帮派" : guild}});
	if (wantsRoleTimes(*this)) {
		role.set("roleCTime", std::to_string(Utils::getServerTime()));
		role.set("roleLevelMTime", "1000");
	}
	return engine::writeJson(role);
}

void SdkManager::report(const std::string& key)
{
	StoreHub* const store = getTessom();
	// One empty text stands for both cases, no store and no role yet, so the single test below
	// covers them and store is not null behind it.
	const std::string role = store ? getDataString() : "";
	if (!role.empty()) {
		store->report(key, role);
	}
}

void SdkManager::setDataLoginGameRole()
{
	StoreHub* const store = getTessom();
	const auto& user = InteractUser::getInstance().user;
	// The store that wants role times gets the whole JSON record under a key, the others just five
	// fields. The first branch needs no check of its own, because report() looks for the store and
	// the user.
	if (wantsRoleTimes(*this)) {
		report("loginGameRole");
	} else if (store && user) {
		store->reportRole({Utils::textOf(user->id), user->name, Utils::textOf(user->level),
		                   Utils::textOf(user->server_id), zoneName(*user)});
	}
}
