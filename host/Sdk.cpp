#include "host/Sdk.h"

#include "host/Device.h"

#include "engine/Files.h"
#include "engine/Single.h"
#include "engine/Store.h"

namespace {

// What the finished sign-in left behind.
struct Kept : Device::SignIn {};

Kept& kept()
{
	return engine::single<Kept>();
}

// The platform of the kept sign-in, which outlives the run.
constexpr const char* keptPlatform = "PhoneSignIn";

void queryNickName()
{
	answerLater([] { kept().nickName = device().nextSignIn.nickName; });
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
	return static_cast<int>(engine::store().integer(keptPlatform));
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
		kept().openId = next.openId;
		kept().token = next.token;
		kept().result = next.result;
		if (platform != 0 && !next.openId.empty()) {
			engine::store().set(keptPlatform, platform);
		}
	});
}

void Sdk::MSDK_WGLogout()
{
	device().calls.emplace_back("MSDK_WGLogout");
	kept() = {};
	engine::store().remove(keptPlatform);
}

bool Sdk::MSDK_WGIsPlatformInstalled(int platform)
{
	return device().installedPlatforms.contains(platform);
}

std::string Sdk::getOpenId()
{
	return kept().openId;
}

std::string Sdk::getToken()
{
	return kept().token;
}

std::string Sdk::getLoginRet()
{
	return kept().result;
}

void Sdk::setOpenId()
{
	kept().openId.clear();
}

void Sdk::setToken()
{
	kept().token.clear();
}

void Sdk::setLoginRet()
{
	kept().result.clear();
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
	return kept().nickName;
}

void Sdk::resetNickName()
{
	kept().nickName.clear();
}
