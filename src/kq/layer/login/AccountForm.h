#pragma once

#include "engine/EditBox.h"
#include "engine/Node.h"

#include <string>

// What the forms for accounts have in common.
namespace AccountForm {

// A line to write into, as large as the panel that the layout keeps for it.
engine::EditBox& addEditBox(engine::Node& container, bool isPassword = false);

// What the server would not take is told to the player; then these are true.
bool isEmpty(const std::string& text, const char* message);
bool isTooLong(const std::string& text, int most);

} // namespace AccountForm
