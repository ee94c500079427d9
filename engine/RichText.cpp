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
	breakLines();
}

void RichText::clear()
{
	runs.clear();
	lines.clear();
}

void RichText::setLineSpacing(double distance)
{
	spacing = distance;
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
	double height = lines.empty() ? 0 : spacing * static_cast<double>(lines.size() - 1);
	for (const Line& line : lines) {
		height += line.height;
	}
	return height;
}

void RichText::breakLines()
{
	lines.assign(1, {});
	double x = 0;
	for (std::size_t number = 0; number < runs.size(); ++number) {
		const Run& run = runs[number];
		const auto newPiece = [&] {
			lines.back().pieces.push_back({number, "", x});
			lines.back().height = std::max(lines.back().height, run.fontSize * lineHeight);
		};
		newPiece();
		for (std::size_t position = 0; position < run.text.size();) {
			const std::size_t start = position;
			nextCharacter(run.text, position);
			const std::string_view character = std::string_view(run.text).substr(start, position - start);
			const double width = textWidth(character, run.fontSize);
			if (character == "\n" || (x > 0 && x + width > contentSize().width)) {
				lines.emplace_back();
				x = 0;
				newPiece();
			}
			if (character != "\n") {
				lines.back().pieces.back().text += character;
				x += width;
			}
		}
	}
}

void RichText::draw(Canvas& canvas) const
{
	double top = contentSize().height;
	for (const Line& line : lines) {
		for (const Piece& piece : line.pieces) {
			const Run& run = runs[piece.run];
			const TextStyle style{.size = run.fontSize, .color = run.color};
			canvas.draw(piece.text, style, {piece.x, top - line.height, contentSize().width - piece.x, line.height});
		}
		top -= line.height + spacing;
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
