#include "engine/RichText.h"

#include "engine/Canvas.h"
#include "engine/Measure.h"
#include "engine/Text.h"

#include <algorithm>

namespace engine {

RichText::RichText()
{
	Node::setContentSize({300, 90});
}

void RichText::append(Run run)
{
	runs.push_back(std::move(run));
	breakRun(runs.size() - 1);
}

void RichText::clear()
{
	runs.clear();
	breakLines();
}

void RichText::setLineSpacing(double distance)
{
	spacing = distance;
	breakLines();
}

void RichText::setContentSize(Size size)
{
	Node::setContentSize(size);
	breakLines();
}

std::string RichText::text() const
{
	std::string all;
	for (const Run& run : runs) {
		all += run.text;
	}
	return all;
}

double RichText::textHeight() const
{
	return lines.empty() ? 0 : lines.back().top + lines.back().height;
}

void RichText::breakLines()
{
	lines.clear();
	lineEnd = 0;
	for (std::size_t number = 0; number < runs.size(); ++number) {
		breakRun(number);
	}
}

// Goes on where the run before it has ended.
void RichText::breakRun(std::size_t number)
{
	const Run& run = runs[number];
	const auto addPiece = [&](std::size_t start) {
		lines.back().pieces.push_back({number, start, start, lineEnd});
		lines.back().height = std::max(lines.back().height, run.fontSize * lineHeight);
	};
	if (lines.empty()) {
		lines.push_back({});
	}
	addPiece(0);
	for (std::size_t position = 0; position < run.text.size();) {
		const std::size_t start = position;
		nextCharacter(run.text, position);
		const std::string_view character = std::string_view(run.text).substr(start, position - start);
		const bool isBreak = character == "\n";
		const double width = isBreak ? 0 : textWidth(character, run.fontSize);
		if (isBreak || (lineEnd > 0 && lineEnd + width > contentSize().width)) {
			lines.push_back({.top = textHeight() + spacing});
			lineEnd = 0;
			addPiece(isBreak ? position : start);
		}
		lines.back().pieces.back().end = position;
		lineEnd += width;
	}
}

void RichText::draw(Canvas& canvas) const
{
	const double height = contentSize().height;
	const Rect seen = canvas.visibleArea();
	const auto isAbove = [&](const Line& line) { return height - line.top - line.height > seen.y + seen.height; };
	for (auto line = std::ranges::partition_point(lines, isAbove); line != lines.end() && height - line->top > seen.y;
	     ++line) {
		for (const Piece& piece : line->pieces) {
			const Run& run = runs[piece.run];
			const TextStyle style{.size = run.fontSize, .color = run.color};
			canvas.draw(std::string_view(run.text).substr(piece.start, piece.end - piece.start), style,
			            {piece.x, height - line->top - line->height, contentSize().width - piece.x, line->height});
		}
	}
}

std::shared_ptr<Widget> RichText::another() const
{
	const auto copy = make<RichText>();
	copy->runs = runs;
	copy->spacing = spacing;
	copy->setContentSize(contentSize());
	return copy;
}

} // namespace engine
