#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

// Text is UTF-8 everywhere. Lengths that a player can see are counted in characters.
namespace engine {

// Whole numbers are written without point or grouping, others with at most 14 significant digits.
std::string numberText(double number);

// Reads the character at the position and moves the position behind it. Invalid bytes read as U+FFFD.
char32_t nextCharacter(std::string_view text, std::size_t& position);
// Returns where the character in front of the position begins.
std::size_t previousCharacter(std::string_view text, std::size_t position);
std::size_t characterCount(std::string_view text);
// The first `count` characters.
std::string_view firstCharacters(std::string_view text, std::size_t count);
std::string utf8(char32_t character);

std::string upperCase(std::string_view text);
// Empty parts are kept; a text without separator is one part.
std::vector<std::string> split(std::string_view text, char separator);

} // namespace engine
