#pragma once

#include "engine/Value.h"

struct Client {
	// Calls the handler of the message's family. Unknown messages are ignored.
	static void receivedData(const engine::Value& message);
};
