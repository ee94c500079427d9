#pragma once

#include "engine/Geometry.h"

#include <string_view>
#include <vector>

// Text is measured without a font, so that a list knows its height without a window and lines break at the same place
// on every machine: a character of one byte is half as wide as the font size, every other one as wide as it.
namespace engine {

inline constexpr double lineHeight = 1.2;

double textWidth(std::string_view text, double fontSize);

// The longest parts at the start and at the end of a line that fit into the width.
std::string_view fittingStart(std::string_view line, double fontSize, double width);
std::string_view fittingEnd(std::string_view line, double fontSize, double width);

// Finds the places where the lines of a text begin.
//
// Lines end at line breaks and, unless the width is 0, where the next word has no room. Words of one-byte characters
// stay whole if they fit into a line of their own. A line doesn't begin with a comma or closing bracket, nor end with
// an opening one.
class LineBreaker {
public:
	explicit LineBreaker(double width) : room(width) {}

	// Adds the next character, whose position in the text must be higher than that of the one before.
	void add(char32_t character, std::size_t position, double width);
	const std::vector<std::size_t>& starts() const { return lines; }

private:
	const double room;
	std::vector<std::size_t> lines{0};
	double lineWidth = 0;
	// The last place where the line can be broken.
	std::size_t wordStart = 0;
	double wordWidth = 0;
	char32_t previous = ' ';
};

// The lines without their line breaks. The rest of a text that has more lines than asked for is not looked at.
std::vector<std::string_view> textLines(std::string_view text, double fontSize, double width = 0,
                                        std::size_t most = std::string_view::npos);

// Without a width, lines end at line breaks only.
Size measure(std::string_view text, double fontSize, double width = 0);

} // namespace engine
