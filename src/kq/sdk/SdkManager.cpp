#include "kq/sdk/SdkManager.h"

#include "vtk/em/EMPackage.h"
#include "vtk/em/EMPlatformChannel.h"

#include "host/Channels.h"
#include "host/Device.h"
#include "host/Sdk.h"

#include "engine/Single.h"

SdkManager& SdkManager::getInstance()
{
	return engine::single<SdkManager>();
}

SdkManager::SdkManager() : eMPackage(Sdk::getEMPackage()), eMPlatformChannel(EMPlatformChannel::VELMIC) {}

std::string SdkManager::getDeviceName() const
{
	return "unknown device";
}

StoreHub* SdkManager::getTessom()
{
	return eMPackage == EMPackage::TESSOM ? &engine::single<StoreHub>() : nullptr;
}

void SdkManager::setDataStringEnterServer() {}
