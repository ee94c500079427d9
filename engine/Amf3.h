#pragma once

#include "engine/Value.h"

#include <optional>
#include <string>
#include <string_view>

// The servers' binary format for one value.
namespace engine {

// Whole numbers beyond 29 bits travel as reals. A table with names only becomes a record without a class name, any
// other one a list, which may have names beside it. Objects, which no server knows, become null.
std::string writeAmf3(const Value& value);

// Null and undefined read as none, dates as milliseconds since 1970, XML as text; class names are dropped, and bytes
// behind the value are left alone. None for what is broken, nested too deeply or of a class with a format of its own,
// and for a table that would contain itself.
std::optional<Value> readAmf3(std::string_view bytes);

} // namespace engine
