#pragma once

#include "engine/EditBox.h"
#include "engine/Node.h"

#include <optional>
#include <string>
#include <string_view>

// What the forms for accounts have in common.
namespace AccountForm {

// A line to write into, as large as the panel that the layout keeps for it.
engine::EditBox& addEditBox(engine::Node& container, bool isPassword = false);

// Says so, and gives true, when the server would not take the account or the password.
bool isIncomplete(const std::string& account, const std::string& password);
bool isTooLong(const std::string& account, const std::string& password);

} // namespace AccountForm
