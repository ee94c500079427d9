#pragma once

#include "engine/Listeners.h"

#include <functional>

// Requests that must reach the server even if the connection is lost before their reply, such as the result of a fight.
class HandlerCache {
public:
	static HandlerCache& getInstance();

	// The function sends the request again. It is called after every reconnection until the owner's life ends.
	void add(std::function<void()> send, engine::Life owner) { requests.add(std::move(send), std::move(owner)); }
	void sendAgain();

private:
	engine::Listeners<std::function<void()>> requests;
};
