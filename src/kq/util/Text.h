#pragma once

#include "engine/Geometry.h"
#include "engine/Value.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Helpers for UTF-8 texts. Positions and counts are in characters, not bytes.
namespace Utils {

// Returns the first characters that fill the width. The last one may exceed it.
std::string_view getStringByWidth(std::string_view text, double width, double fontSize);
// Returns `count` characters, beginning with number `first`, counted from 1.
std::string_view utf8sub(std::string_view text, std::size_t first, std::size_t count);
// Removes white space at both ends.
std::string_view DelS(std::string_view text);

// The text itself, or the digits of a number.
std::string textOf(const engine::Value& value);

// The name of a control that exists several times, such as "T_Text_1".
std::string numbered(std::string_view control, int number);

// Writes numbers from 100,000 on in units of ten thousand: "12万".
std::string convertBigNum(double number);

// A part of a chat message. Without colour or size the chat's defaults are used.
struct ChatElement {
	std::string text;
	std::optional<engine::Color> fontColor;
	std::optional<int> fontSize;
};
// Parses a text in markup, see Markup.h. Coloured parts get the size of the chat.
std::vector<ChatElement> parseStr(std::string_view markup);
// Reads a colour from the last six digits, RRGGBB. Channels that can't be read are taken from the fallback.
engine::Color convertColor(std::string_view text, engine::Color fallback = {});

} // namespace Utils
