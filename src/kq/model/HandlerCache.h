#pragma once

#include "engine/Listeners.h"

#include <functional>

// What has to be done after a reconnection, for requests whose reply was lost with the connection. Those that must
// reach the server, such as the result of a fight, are sent again.
class HandlerCache {
public:
	static HandlerCache& getInstance();

	// The function is called after every reconnection until the owner's life ends. The player's record is new by then.
	void add(std::function<void()> call, engine::Life owner) { calls.add(std::move(call), std::move(owner)); }
	bool isEmpty() const { return calls.isEmpty(); }
	void sendAgain();

private:
	engine::Listeners<std::function<void()>> calls;
};
