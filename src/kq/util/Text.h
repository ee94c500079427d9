#pragma once

#include "engine/Geometry.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts as players write and read them: a character is a character, however many bytes it has.
namespace Utils {

// As many characters as it takes to fill the width; the last one may stick out.
std::string_view getStringByWidth(std::string_view text, double width, double fontSize);
// From the `first` character, counted from 1.
std::string_view utf8sub(std::string_view text, std::size_t first, std::size_t count);
// Without white space at both ends.
std::string_view DelS(std::string_view text);

// From 100,000 on in ten thousands: 12万.
std::string convertBigNum(double number);

// A piece of a line in the chat.
struct ChatElement {
	std::string text;
	std::optional<engine::Color> fontColor;
	std::optional<int> fontSize;
};
// What the servers announce: "[fontColor=ffe92a fontSize=25]text[/fontColor]", any number of times. The chat has a size
// of its own. Without such runs the text stays whole.
std::vector<ChatElement> parseStr(std::string_view markup);
// From the last six digits, RRGGBB; what can't be read is 255.
engine::Color convertColor(std::string_view text);

} // namespace Utils
