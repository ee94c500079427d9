#pragma once

#include "engine/Value.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A null inside a list becomes none, and a field that is null is left out. If the text is malformed, `mistake` receives
// the reason with the line number.
std::optional<Value> readJson(std::string_view text, std::string* mistake = nullptr);

// For long tables: passes the items of the list `listName` to `take` one by one, so that they are never in memory
// together. The list itself stays empty in the result.
using ItemTaker = std::function<void(const Value& item)>;
std::optional<Value> readJson(std::string_view text, std::string* mistake, std::string_view listName,
                              const ItemTaker& take);

// Keys are sorted. Byte strings become lists of numbers, and an empty table becomes an empty list. Objects and infinite
// numbers become null, and invalid UTF-8 is replaced.
std::string writeJson(const Value& value);

} // namespace engine
