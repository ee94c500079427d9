#pragma once

#include "engine/Value.h"

#include <string>

class StoreHub;
class User;

// The client's bridge to the device: the edition, data that only the host application knows, and reports about the
// player to stores and advertisers.
class SdkManager {
public:
	static SdkManager& getInstance();
	SdkManager();

	// Both stay the same during the run.
	int getEMPackage() const { return eMPackage; }
	int getEMPlatformChannel() const { return eMPlatformChannel; }

	// Each call asks the device. There are defaults for what it doesn't tell.
	int getVersionCode() const;
	std::string getPackageName() const;
	std::string getDeviceName() const;
	std::string getIMSI() const;
	std::string getIMEI() const;
	// Percent-encodes a text for an address.
	std::string encodeURI(const std::string& text) const;

	// Count the effect of advertisements, in some editions.
	void logLevelUp(int level);
	void initGoogleConversionTrackingSDK();
	void initFaceBookAds();

	// The second aggregator of app stores; null in all editions but one. In the others its reports do nothing.
	StoreHub* getTessom() const;
	void setDataStringCreaterole() { report("createrole"); }
	void setDataStringEnterServer() { report("enterServer"); }
	void setDataStringLevelup() { report("levelup"); }
	void setDataLoginGameRole();

private:
	std::string getDataString() const;
	void report(const std::string& key);

	int eMPackage;
	int eMPlatformChannel;
};
