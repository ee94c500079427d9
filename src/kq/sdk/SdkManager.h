#pragma once

#include "engine/Value.h"

#include <string>

class StoreHub;

// The client's bridge to the phone it runs on: which edition this is, what only the host application knows, and the
// second aggregator of stores, which signs players in and wants to hear of their roles.
class SdkManager {
public:
	static SdkManager& getInstance();
	SdkManager();

	// Both fixed for the run.
	int getEMPackage() const { return eMPackage; }
	int getEMPlatformChannel() const { return eMPlatformChannel; }

	// The phone is asked anew each time. What it doesn't tell is made up.
	int getVersionCode() const;
	std::string getPackageName() const;
	std::string getDeviceName() const;
	std::string getIMSI() const;
	std::string getIMEI() const;
	// As it stands inside an address.
	std::string encodeURI(const std::string& text) const;

	// Some editions count what their advertisements bring.
	void logLevelUp(int level);
	void initGoogleConversionTrackingSDK();
	void initFaceBookAds();

	// The second aggregator, in the one edition that has it. What follows does nothing in the others.
	StoreHub* getTessom();
	void setDataStringCreaterole() { report("createrole"); }
	void setDataStringEnterServer() { report("enterServer"); }
	void setDataStringLevelup() { report("levelup"); }
	void setDataLoginGameRole();

private:
	void tessomLoginCallBack(const engine::Value& answer);
	void loginCheck(const engine::Value& answer);
	std::string getDataString() const;
	void report(const std::string& key);

	int eMPackage;
	int eMPlatformChannel;
	StoreHub* tessom = nullptr;
};
