#pragma once

#include "engine/Geometry.h"

#include <string_view>
#include <vector>

// Text is measured without a font, so that a list knows its height without a window and lines break at the same place
// on every machine: a character of one byte is half as wide as the font size, every other one as wide as it.
namespace engine {

inline constexpr double lineHeight = 1.2;

double textWidth(std::string_view text, double fontSize);

// As much of a line as has room in the width, from its start or up to its end.
std::string_view fittingStart(std::string_view line, double fontSize, double width);
std::string_view fittingEnd(std::string_view line, double fontSize, double width);

// Lines end at line breaks and, with a width, where the next word has no room. Words of one-byte characters stay whole
// if they fit into a line of their own. The rest of a text that has more lines than asked for is not looked at.
std::vector<std::string_view> textLines(std::string_view text, double fontSize, double width = 0,
                                        std::size_t most = std::string_view::npos);

// Without a width, lines end at line breaks only.
Size measure(std::string_view text, double fontSize, double width = 0);

} // namespace engine
