#pragma once

#include "engine/Value.h"

#include <optional>
#include <string>
#include <string_view>

// AMF3, the binary format of the messages between client and servers.
namespace engine {

// A table that has only named fields is written as an anonymous object, every other table as an array, which may have
// named fields, too. Objects are written as null. The result is empty if the message would be too long.
std::string writeAmf3(const Value& value);

// Null and undefined become none, dates milliseconds since 1970 and XML a text. Class names and bytes behind the value
// are ignored. Returns nothing for malformed or too deeply nested input, for classes with a custom format, and for
// tables that contain themselves.
std::optional<Value> readAmf3(std::string_view bytes);

} // namespace engine
