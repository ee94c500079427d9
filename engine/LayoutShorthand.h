#pragma once

#include "engine/Value.h"

#include <string_view>
#include <vector>

namespace engine {

// Writes out what a layout file says in short: every control gets a kind, styles are merged into their controls,
// repeated controls become copies with a `copy` [index from 0, count] each, and every "#" becomes a number. Layout.h
// describes the rules.
Value writeOutLayout(std::string_view layout, const Value& root, const Value& styles);

// The words of a control's name: "T", "Btn" and "Skill" for "T_BtnSkill".
std::vector<std::string_view> wordsOf(std::string_view name);

} // namespace engine
