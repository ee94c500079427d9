#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

// Text is UTF-8 everywhere; lengths and positions that a player can see count characters.
namespace engine {

// Whole numbers without point or grouping, others with at most 14 significant digits.
std::string numberText(double number);

// The next character at `position`, which moves behind it; broken bytes read as U+FFFD.
char32_t nextCharacter(std::string_view text, std::size_t& position);
std::size_t characterCount(std::string_view text);
// The first `count` characters.
std::string_view firstCharacters(std::string_view text, std::size_t count);
std::string utf8(char32_t character);

std::string upperCase(std::string_view text);
// The runs between the separators, empty ones kept; the whole text where there is none.
std::vector<std::string> split(std::string_view text, char separator);

} // namespace engine
