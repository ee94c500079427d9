#include "engine/Measure.h"

#include "engine/Text.h"

namespace engine {

namespace {

double characterWidth(std::size_t bytes, double fontSize)
{
	return bytes == 1 ? fontSize / 2 : fontSize;
}

// Breaks one paragraph, until there are as many lines as asked for.
void breakLines(std::string_view text, double fontSize, double room, std::size_t most,
                std::vector<std::string_view>& lines)
{
	std::size_t start = 0;     // of the line
	std::size_t wordStart = 0; // where the line may be broken
	double width = 0;
	double wordWidth = 0;
	for (std::size_t position = 0; position < text.size();) {
		const std::size_t before = position;
		nextCharacter(text, position);
		const bool oneByte = position - before == 1;
		const double step = characterWidth(position - before, fontSize);
		const bool blank = text[before] == ' ';
		if (!oneByte) {
			wordStart = before;
			wordWidth = 0;
		}
		if (width + step > room && before > start && !blank) {
			const std::size_t end = wordStart > start ? wordStart : before;
			lines.push_back(text.substr(start, end - start));
			if (lines.size() == most) {
				return;
			}
			width = wordStart > start ? wordWidth : 0;
			start = wordStart = end;
			wordWidth = width;
		}
		width += step;
		wordWidth += step;
		if (!oneByte || blank) {
			wordStart = position;
			wordWidth = 0;
		}
	}
	lines.push_back(text.substr(start));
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

std::vector<std::string_view> textLines(std::string_view text, double fontSize, double width, std::size_t most)
{
	std::vector<std::string_view> lines;
	std::size_t start = 0;
	for (std::size_t end = 0; end != std::string_view::npos && lines.size() < most; start = end + 1) {
		end = text.find('\n', start);
		const std::string_view paragraph = text.substr(start, end == std::string_view::npos ? end : end - start);
		if (width > 0) {
			breakLines(paragraph, fontSize, width, most, lines);
		} else {
			lines.push_back(paragraph);
		}
	}
	return lines;
}

Size measure(std::string_view text, double fontSize, double width)
{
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
