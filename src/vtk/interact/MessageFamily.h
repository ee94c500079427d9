#pragma once

#include "api/EventProtocol.h"

// The base of all message families, whose classes are generated from schema/messages.list.
class MessageFamily : public EventProtocol {
protected:
	// Handles a push with its values in their order. Unless a family overrides this, the push only raises its event.
	virtual void receivePush(std::string_view /*push*/, const engine::Value& /*values*/, Event event)
	{
		dispatchEvent(std::move(event));
	}
};
