#pragma once

#include "engine/EditBox.h"
#include "engine/Node.h"

#include <string>

// What the forms have in common in which the player types something.
namespace TextForm {

// Fills the panel that the layout has for an edit box.
engine::EditBox& addEditBox(engine::Node& container, bool isPassword = false);

// Lets the return key tap the form's button, or go on to the next edit box.
void tapOnReturn(engine::EditBox& box, engine::Widget& button);
void focusNextOnReturn(engine::EditBox& box);

// Return whether the text can't be used. The player has then been told why.
bool isEmpty(const std::string& text, const char* message);
bool isTooLong(const std::string& text, int most);

} // namespace TextForm
