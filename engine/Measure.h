#pragma once

#include "engine/Geometry.h"

#include <string_view>
#include <vector>

// How much room a text takes. No font is asked, so that a list knows its height without a window and every machine
// breaks a line at the same place: a character of one byte is half as wide as the text is high, every other one as
// wide.
namespace engine {

inline constexpr double lineHeight = 1.2;

double textWidth(std::string_view text, double fontSize);

// A line ends where the text says so and, with a width, where the next word has no room. Words of one-byte
// characters stay whole as long as they fit into a line of their own.
std::vector<std::string_view> textLines(std::string_view text, double fontSize, double width = 0);

// Without a width the text only ends its lines where it says so.
Size measure(std::string_view text, double fontSize, double width = 0);

} // namespace engine
