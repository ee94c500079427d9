#pragma once

#include "api/EventProtocol.h"
#include "vtk/client/Message.h"
#include "vtk/interact/Request.h"

// For tests and tools that go through the whole list of messages. Screens call the families by their own names.

// The family as others reach it; none when there is no such one.
EventProtocol* familyNamed(std::string_view name);
// The request with its arguments, which are given by their names.
Request requestFor(const Message& message, const engine::Value& arguments);
