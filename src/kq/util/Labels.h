#pragma once

#include "engine/Widget.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

namespace Utils {

// Makes a text readable on any background, with an outline on Android and a shadow elsewhere.
void addStrokeOrShadow(engine::Widget& label);

// Underlines a label that has a parent. The line is as long as the text.
void addUnderLine(engine::Widget& label, std::string_view text);
// Creates an underlined text that acts as a button.
std::shared_ptr<engine::Widget> createFuncBtn(std::string_view title, std::function<void()> onClick = nullptr,
                                              double fontSize = 20, std::optional<engine::Size> size = {},
                                              engine::Color color = {255, 0, 0});

} // namespace Utils
