/*
 * Answers the client's questions about edition, unpacking and sign-in from the values in device().
 * A sign-in or a query for the nickname returns at once and fills one shared record later, which
 * the client polls through the getters after clearing the old values. The platform of the sign-in
 * is kept apart from that record, in the settings.
 */
#include "host/Sdk.h"

#include "host/Device.h"

#include "engine/Files.h"
#include "engine/Single.h"
#include "engine/Store.h"

namespace {

struct LastSignIn : Device::SignIn {};

LastSignIn& lastSignIn()
{
	return engine::single<LastSignIn>();
}

// The settings key for the platform of the stored sign-in.
constexpr const char* platformKey = "PhoneSignIn";

void queryNickName()
{
	// Copies only the nickname; the other results of the sign-in stay as they are.
	answerLater([] { lastSignIn().nickName = device().nextSignIn.nickName; });
}

} // namespace

int Sdk::getEMPackage()
{
	return device().edition;
}

void Sdk::obbUnZipFolder(int, int)
{
	device().calls.emplace_back("obbUnZipFolder");
}

int Sdk::getFinishCount()
{
	auto& counts = device().unpacked;
	const int count = counts.front();
	// The last count stays in the queue, so later polls get it again: 3, 7, -1 is read as 3, 7,
	// -1, -1. The queue needs at least one entry from the start, because front() requires one.
	if (counts.size() > 1) {
		counts.pop_front();
	}
	return count;
}

std::string Sdk::getExternalStorageDirectory()
{
	const std::string& storage = device().externalStorage;
	return storage.empty() ? engine::files().writablePath().string() : storage;
}

int Sdk::MSDK_WGGetLoginRecord()
{
	return static_cast<int>(engine::store().integer(platformKey));
}

int Sdk::MSDK_WGGetLoginRecord_flag()
{
	return device().keptSignInState;
}

void Sdk::MSDK_WGLogin(int platform)
{
	device().calls.push_back("MSDK_WGLogin " + std::to_string(platform));
	answerLater([platform] {
		const Device::SignIn& next = device().nextSignIn;
		lastSignIn().openId = next.openId;
		lastSignIn().token = next.token;
		lastSignIn().result = next.result;
		// Platform 0 isn't stored, since it would replace the platform of the sign-in that it
		// reuses. A sign-in without an id leaves the stored platform alone too.
		if (platform != 0 && !next.openId.empty()) {
			engine::store().set(platformKey, platform);
		}
	});
}

void Sdk::MSDK_WGLogout()
{
	device().calls.emplace_back("MSDK_WGLogout");
	// Clears the nickname as well, which the three functions for clearing before a new sign-in
	// don't touch.
	lastSignIn() = {};
	engine::store().remove(platformKey);
}

bool Sdk::MSDK_WGIsPlatformInstalled(int platform)
{
	return device().installedPlatforms.contains(platform);
}

std::string Sdk::getOpenId()
{
	return lastSignIn().openId;
}

std::string Sdk::getToken()
{
	return lastSignIn().token;
}

std::string Sdk::getLoginRet()
{
	return lastSignIn().result;
}

void Sdk::setOpenId()
{
	lastSignIn().openId.clear();
}

void Sdk::setToken()
{
	lastSignIn().token.clear();
}

void Sdk::setLoginRet()
{
	lastSignIn().result.clear();
}

void Sdk::MSDK_WGQueryQQMyInfo()
{
	queryNickName();
}

void Sdk::MSDK_WGQueryWXMyInfo()
{
	queryNickName();
}

std::string Sdk::getNickName()
{
	return lastSignIn().nickName;
}

void Sdk::resetNickName()
{
	lastSignIn().nickName.clear();
}
