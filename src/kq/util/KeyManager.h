#pragma once

#include "api/EventProtocol.h"
#include "engine/Log.h"
#include "engine/Single.h"

// Made while the client starts; the device's keys go to the scenes instead.
class KeyManager : public EventProtocol {
public:
	KeyManager() { engine::log("KeyManager:ctor"); }
	static KeyManager& getInstance() { return engine::single<KeyManager>(); }
};
