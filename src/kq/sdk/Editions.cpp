/*
 * Sorts the edition number that SdkManager holds into groups, and derives from them whose accounts
 * the players use and what a login sends. Nothing is kept here.
 */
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
	// This tests a range, so it depends on the enumeration's order: an edition numbered between
	// these two, ends included, counts as one of the group.
	return edition() >= EMPackage::CN_ANDROID_YING_YONG_BAO_QUEN &&
	       edition() <= EMPackage::CN_ANDROID_YING_YONG_BAO_FENK2;
}

Accounts accountsOfEdition()
{
	switch (edition()) {
	// This edition also belongs to isZh_TW(), so without its own case it would get Publisher.
	case EMPackage::TW_IOS_FACEBOOK: return Accounts::SocialNetwork;
	case EMPackage::TESSOM: return Accounts::SecondAggregator;
	case EMPackage::VANDREL: {
		StoreAgent* const agent = StoreAgent::getInstance();
		// Without an agent, or without its user plugin, players fall back to the game's own
		// accounts.
		return agent && agent->getUserPlugin() ? Accounts::FirstAggregator : Accounts::Own;
	}
	default: return isZh_TW() ? Accounts::Publisher : isZh_TX() ? Accounts::StorePlatform : Accounts::Own;
	}
}

bool sendsPlatformChannel()
{
	const Accounts accounts = accountsOfEdition();
	return accounts == Accounts::StorePlatform || accounts == Accounts::FirstAggregator ||
	       accounts == Accounts::SecondAggregator;
}
