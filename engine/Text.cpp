/*
 * Formats numbers and walks through UTF-8 text. nextCharacter() is the base: it moves the position
 * behind a whole character or, if the bytes are malformed, by a single byte with U+FFFD as the
 * result. So loops over it always advance, and counting, cutting and stepping back share its idea
 * of where a character ends. upperCase() changes ASCII letters only.
 */
#include "engine/Text.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace engine {

std::string numberText(double number)
{
	// 2 to the power of 53. Below it a double holds every whole number exactly, so 3.0 gives "3".
	// Larger ones get 14 digits at most: 1e16 gives "1e+16".
	constexpr double exactWhole = 9007199254740992.0;
	const bool whole = std::abs(number) < exactWhole && number == std::floor(number);
	char text[32];
	// Negative zero equals 0 too and is replaced, since it would be printed as "-0".
	const int length = std::snprintf(text, sizeof text, whole ? "%.0f" : "%.14g", number == 0 ? 0.0 : number);
	return std::string(text, static_cast<std::size_t>(length));
}

// The position must be less than the size of the text.
char32_t nextCharacter(std::string_view text, std::size_t& position)
{
	constexpr char32_t broken = 0xFFFD;
	const auto lead = static_cast<unsigned char>(text[position++]);
	if (lead < 0x80) {
		return lead;
	}
	const int following = lead >= 0xF0 && lead < 0xF5   ? 3
	                      : lead >= 0xE0 && lead < 0xF0 ? 2
	                      : lead >= 0xC2 && lead < 0xE0 ? 1
	                                                    : 0;
	if (following == 0) {
		return broken;
	}
	// Keeps the payload bits of the first byte, then each following byte adds six. For E2 82 AC
	// that is 2, then 0x82, then 0x20AC.
	char32_t character = lead & (0x3F >> following);
	std::size_t end = position;
	for (int i = 0; i < following; ++i, ++end) {
		if (end >= text.size() || (static_cast<unsigned char>(text[end]) & 0xC0) != 0x80) {
			return broken;
		}
		character = character << 6 | (static_cast<unsigned char>(text[end]) & 0x3F);
	}
	// Rejects characters written with more bytes than they need, such as E0 80 80 for 0.
	constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
	const bool surrogate = character >= 0xD800 && character < 0xE000;
	if (character < smallest[following] || character > 0x10FFFF || surrogate) {
		return broken;
	}
	position = end;
	return character;
}

// The position must be above 0. Tries starts 4, 3 and 2 bytes back and takes the one whose
// character ends exactly here, otherwise a single byte.
std::size_t previousCharacter(std::string_view text, std::size_t position)
{
	constexpr std::size_t longest = 4;
	for (std::size_t length = std::min(longest, position); length > 1; --length) {
		std::size_t end = position - length;
		nextCharacter(text, end);
		if (end == position) {
			return position - length;
		}
	}
	return position - 1;
}

std::size_t characterCount(std::string_view text)
{
	std::size_t count = 0;
	for (std::size_t position = 0; position < text.size(); ++count) {
		nextCharacter(text, position);
	}
	return count;
}

std::string_view firstCharacters(std::string_view text, std::size_t count)
{
	std::size_t position = 0;
	while (count-- > 0 && position < text.size()) {
		nextCharacter(text, position);
	}
	return text.substr(0, position);
}

std::string utf8(char32_t character)
{
	std::string text;
	const auto put = [&text](char32_t byte) { text += static_cast<char>(byte); };
	if (character < 0x80) {
		put(character);
	} else if (character < 0x800) {
		// 0xE9 becomes C3 A9: the upper bits 3 and the lower six bits 0x29, each with its marker.
		put(0xC0 | character >> 6);
		put(0x80 | (character & 0x3F));
	} else if (character < 0x10000) {
		put(0xE0 | character >> 12);
		put(0x80 | (character >> 6 & 0x3F));
		put(0x80 | (character & 0x3F));
	} else {
		put(0xF0 | character >> 18);
		put(0x80 | (character >> 12 & 0x3F));
		put(0x80 | (character >> 6 & 0x3F));
		put(0x80 | (character & 0x3F));
	}
	return text;
}

std::string upperCase(std::string_view text)
{
	std::string upper(text);
	for (char& letter : upper) {
		if (letter >= 'a' && letter <= 'z') {
			letter = static_cast<char>(letter - 'a' + 'A');
		}
	}
	return upper;
}

std::vector<std::string> split(std::string_view text, char separator)
{
	std::vector<std::string> runs;
	std::size_t start = 0;
	for (std::size_t end; (end = text.find(separator, start)) != std::string_view::npos; start = end + 1) {
		runs.emplace_back(text.substr(start, end - start));
	}
	// What follows the last separator is added even if empty: "a," gives "a" and "", and an empty
	// text gives one empty run.
	runs.emplace_back(text.substr(start));
	return runs;
}

} // namespace engine
