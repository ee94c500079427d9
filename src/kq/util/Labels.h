#pragma once

#include "engine/Widget.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

namespace Utils {

// What makes a text readable on every background: an outline on Android, a shadow elsewhere.
void addStrokeOrShadow(engine::Widget& label);

// A line under a label that is in a scene, as long as this text.
void addUnderLine(engine::Widget& label, std::string_view text);
// An underlined text that can be tapped.
std::shared_ptr<engine::Widget> createFuncBtn(std::string_view title, std::function<void()> onClick = nullptr,
                                              double fontSize = 20, std::optional<engine::Size> size = {},
                                              engine::Color color = {255, 0, 0});

// The edition's own logo.
void changeLogo(engine::Widget& image);

} // namespace Utils
