#pragma once

#include "api/EventProtocol.h"
#include "vtk/client/Message.h"
#include "vtk/interact/Request.h"

// Access to message families by name, for tests and tools that go through all messages.

// Null if there is no such family.
EventProtocol* familyNamed(std::string_view name);
// Creates the request from a record of its arguments.
Request requestFor(const Message& message, const engine::Value& arguments);
