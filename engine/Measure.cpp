/*
 * Estimates the width of text from the bytes of each character and breaks it into lines.
 * textLines() feeds a LineBreaker one character at a time and cuts the text at the starts it has
 * found; measure() adds up these lines. The results are views into the given text, which must
 * outlive them.
 */
#include "engine/Measure.h"

#include "engine/Text.h"

namespace engine {

namespace {

double characterWidth(std::size_t bytes, double fontSize)
{
	return bytes == 1 ? fontSize / 2 : fontSize;
}

bool canBreakBetween(char32_t before, char32_t after)
{
	constexpr std::u32string_view opening = U"([{（［｛【《〈「『“‘";
	constexpr std::u32string_view closing = U",.;:?!)]}%，。、；：？！…—）］｝】》〉」』”’％";
	constexpr char32_t firstWide = 0x80;
	// Neighbours of one byte each belong to the same word unless the first is a blank, so "a-b" is
	// not broken.
	const bool isInWord = before < firstWide && before != ' ' && after < firstWide;
	return !isInWord && after != ' ' && opening.find(before) == opening.npos && closing.find(after) == closing.npos;
}

} // namespace

double textWidth(std::string_view text, double fontSize)
{
	double width = 0;
	for (std::size_t position = 0; position < text.size();) {
		const std::size_t before = position;
		nextCharacter(text, position);
		width += characterWidth(position - before, fontSize);
	}
	return width;
}

std::string_view fittingStart(std::string_view line, double fontSize, double width)
{
	double taken = 0;
	for (std::size_t position = 0; position < line.size();) {
		const std::size_t before = position;
		nextCharacter(line, position);
		taken += characterWidth(position - before, fontSize);
		if (taken > width) {
			// Leaves out the character that went beyond the width, so the cut never falls inside a
			// character.
			return line.substr(0, before);
		}
	}
	return line;
}

std::string_view fittingEnd(std::string_view line, double fontSize, double width)
{
	double taken = 0;
	for (std::size_t position = line.size(); position > 0;) {
		const std::size_t behind = position;
		position = previousCharacter(line, position);
		taken += characterWidth(behind - position, fontSize);
		if (taken > width) {
			return line.substr(behind);
		}
	}
	return line;
}

void LineBreaker::add(char32_t character, std::size_t position, double width)
{
	if (canBreakBetween(previous, character)) {
		// From here on, wordWidth is what moves to the next line if the word doesn't fit.
		wordStart = position;
		wordWidth = 0;
	}
	// Blanks may stand beyond the end of a line. A large character may need a line of its own behind the broken word.
	while (room > 0 && lineWidth + width > room && position > lines.back() && character != ' ' && character != '\n') {
		const bool keepsWord = wordStart > lines.back();
		lines.push_back(keepsWord ? wordStart : position);
		lineWidth = keepsWord ? wordWidth : 0;
	}
	if (character == '\n') {
		// wordStart now lies before the new line, so its first word is broken where it overflows,
		// not moved.
		lines.push_back(position + 1);
		lineWidth = 0;
	} else {
		lineWidth += width;
		wordWidth += width;
	}
	previous = character;
}

std::vector<std::string_view> textLines(std::string_view text, double fontSize, double width, std::size_t most)
{
	LineBreaker breaker(width);
	const std::vector<std::size_t>& starts = breaker.starts();
	// Goes on until there is one start more than asked for, since that one marks the end of the
	// last line.
	for (std::size_t position = 0; position < text.size() && starts.size() <= most;) {
		const std::size_t start = position;
		const char32_t character = nextCharacter(text, position);
		breaker.add(character, start, characterWidth(position - start, fontSize));
	}
	std::vector<std::string_view> lines;
	for (std::size_t line = 0; line < std::min(starts.size(), most); ++line) {
		const std::size_t end = line + 1 < starts.size() ? starts[line + 1] : text.size();
		lines.push_back(text.substr(starts[line], end - starts[line]));
		if (lines.back().ends_with('\n')) {
			lines.back().remove_suffix(1);
		}
	}
	return lines;
}

Size measure(std::string_view text, double fontSize, double width)
{
	// textLines() would give one empty line here, which has a height.
	if (text.empty()) {
		return {};
	}
	Size size;
	for (const std::string_view line : textLines(text, fontSize, width)) {
		size.width = std::max(size.width, textWidth(line, fontSize));
		size.height += fontSize * lineHeight;
	}
	return size;
}

} // namespace engine
