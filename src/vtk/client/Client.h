#pragma once

#include "engine/Value.h"

struct Client {
	// Hands a message to its family. One that no family waits for is ignored.
	static void receivedData(const engine::Value& message);
};
