#pragma once

#include "engine/Value.h"

#include <string>

class StoreHub;

// The client's bridge to the phone it runs on: which edition this is, and what only the host application knows.
class SdkManager {
public:
	static SdkManager& getInstance();
	SdkManager();

	// Both fixed for the run.
	int getEMPackage() const { return eMPackage; }
	const engine::Value& getEMPlatformChannel() const { return eMPlatformChannel; }

	std::string getDeviceName() const;

	// The second aggregator of stores, in the one edition that has it.
	StoreHub* getTessom();
	// Tells it that the player has entered a server.
	void setDataStringEnterServer();

private:
	int eMPackage;
	engine::Value eMPlatformChannel;
};
