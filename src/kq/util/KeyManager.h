#pragma once

#include "api/EventProtocol.h"
#include "engine/Log.h"
#include "engine/Single.h"

// Exists for its events only. Scenes listen to the device's keys through engine::input().
class KeyManager : public EventProtocol {
public:
	KeyManager() { engine::log("KeyManager:ctor"); }
	static KeyManager& getInstance() { return engine::single<KeyManager>(); }
};
