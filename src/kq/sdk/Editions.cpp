#include "kq/sdk/Editions.h"

#include "kq/sdk/SdkManager.h"
#include "vtk/em/EMPackage.h"

#include "host/Channels.h"

namespace {

int edition()
{
	return SdkManager::getInstance().getEMPackage();
}

} // namespace

bool isZh_TW()
{
	switch (edition()) {
	case EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK:
	case EMPackage::TW_IOS_FACEBOOK:
	case EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB:
	case EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB2: return true;
	default: return false;
	}
}

bool isZh_TX()
{
	return edition() >= EMPackage::CN_ANDROID_YING_YONG_BAO_QUEN &&
	       edition() <= EMPackage::CN_ANDROID_YING_YONG_BAO_FENK2;
}

bool sendsPlatformChannel()
{
	const StoreAgent* agent = edition() == EMPackage::VANDREL ? StoreAgent::getInstance() : nullptr;
	return isZh_TX() || edition() == EMPackage::TESSOM || (agent && agent->getUserPlugin());
}
