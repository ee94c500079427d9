#pragma once

#include "engine/Value.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Lists keep their order, null inside a list is a gap, and a key that is null counts as absent. What is wrong
// with the text, and in which line, goes into `mistake`.
std::optional<Value> readJson(std::string_view text, std::string* mistake = nullptr);

// The same for a long table, whose rows never stand in memory together: the list that the text holds under the
// name `listName` stays empty, and its items are handed over one by one.
using ItemTaker = std::function<void(const Value& item)>;
std::optional<Value> readJson(std::string_view text, std::string* mistake, std::string_view listName,
                              const ItemTaker& take);

// Keys ascend, whole numbers have no point, byte strings become lists of numbers and an empty table is an empty
// list. What JSON can't hold (an object, an infinite number) is null, broken characters are replaced.
std::string writeJson(const Value& value);

} // namespace engine
