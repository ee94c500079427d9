#pragma once

#include "api/EventProtocol.h"
#include "vtk/client/Message.h"
#include "vtk/interact/Request.h"

// For tests and tools that go through the whole list of messages. Screens call the families by their own names.

// The family as others reach it; none when there is no such one.
EventProtocol* familyNamed(std::string_view name);
// Sends a request with its arguments by their names.
Sent sendRequest(const Message& message, const engine::Value& arguments);
