/*
 * Lays out and draws text that mixes styles and pictures. Runs are stored as parts, split into
 * measured letters, broken into lines, and joined again into pieces that can be drawn in one go.
 * The lines are built when first needed and kept. They point into the parts, so whatever changes
 * the parts, the spacing or the size must drop them. Fading letters in only affects drawing and
 * leaves the lines alone.
 */
#include "engine/RichText.h"

#include "engine/Canvas.h"
#include "engine/Caption.h"
#include "engine/Measure.h"
#include "engine/Picture.h"
#include "engine/Text.h"

#include <algorithm>

namespace engine {

// The smallest unit of the layout. It is valid only while the parts stay unchanged, because both
// the part and the text point into them.
struct RichText::Letter {
	const Part* part;
	std::string_view text; // empty for pictures and line breaks
	char32_t character;
	Size size;
};

// The letters of one part in one line.
struct RichText::Piece {
	const Part* part;
	std::string_view text;
	// Counted through the whole text, not the line, so that drawing can compare it with the number
	// of shown letters.
	std::size_t firstLetter;
	std::size_t letterCount;
	double x;
	Size size;
};

struct RichText::Lines {
	struct Line {
		double top; // counted downwards
		Size size;
		std::vector<Piece> pieces;
	};

	Lines(const std::vector<Letter>& letters, double width, double spacing);
	static void add(Line& line, const Letter& letter, std::size_t number);

	std::vector<Line> all;
	Size size;
	std::size_t letterCount;
};

RichText::RichText()
{
	caption = std::make_unique<Caption>();
	Node::setContentSize({300, 90});
}

void RichText::append(Run run)
{
	std::shared_ptr<const Picture> art = run.text.empty() ? engine::pictures().find(run.picture) : nullptr;
	// A picture that can't be found is replaced by its readable name, which from then on counts as
	// ordinary text, also in text().
	if (run.text.empty() && !art) {
		run.text = readableName(run.picture);
	}
	parts.push_back({std::move(run), std::move(art)});
	lines.reset();
}

void RichText::setText(std::string_view text)
{
	parts.clear();
	lines.reset();
	if (!text.empty()) {
		append({.text = std::string(text)});
	}
}

void RichText::setLineSpacing(double distance)
{
	spacing = distance;
	lines.reset();
}

void RichText::setContentSize(Size size)
{
	Node::setContentSize(size);
	lines.reset();
}

void RichText::showLetters(double count, double fading)
{
	// The lines stay, since letters keep their places while they fade in.
	shownLetters = count;
	fadingLetters = fading;
}

std::string RichText::text() const
{
	std::string all;
	for (const Part& part : parts) {
		all += part.run.text;
	}
	return all;
}

std::vector<RichText::Letter> RichText::letters() const
{
	std::vector<Letter> letters;
	for (const Part& part : parts) {
		const Run& run = part.run;
		if (part.art) {
			// Unicode's object replacement character stands for the picture where the line breaker
			// expects a character.
			constexpr char32_t replacement = 0xFFFC;
			const Size size = part.art->size();
			letters.push_back(
			    {&part, {}, replacement, {size.width * run.pictureScale, size.height * run.pictureScale}});
		}
		const double fontSize = run.fontSize.value_or(Widget::fontSize());
		for (std::size_t position = 0; position < run.text.size();) {
			const std::size_t start = position;
			const char32_t character = nextCharacter(run.text, position);
			const bool isBreak = character == '\n';
			// A line break gets an empty view, but one that still points to its position in the
			// run. add() can therefore end a piece there without including the break itself. It
			// also keeps the height of its font, so a blank line takes up room.
			const auto text = std::string_view(run.text).substr(start, isBreak ? 0 : position - start);
			letters.push_back({&part, text, character, {textWidth(text, fontSize), fontSize * lineHeight}});
		}
	}
	return letters;
}

RichText::Lines::Lines(const std::vector<Letter>& letters, double width, double spacing) : letterCount(letters.size())
{
	LineBreaker breaker(width);
	for (std::size_t number = 0; number < letters.size(); ++number) {
		breaker.add(letters[number].character, number, letters[number].size.width);
	}
	const std::vector<std::size_t>& starts = breaker.starts();
	for (std::size_t number = 0; number < letters.size(); ++number) {
		// With starts at 0, 5 and 9, letter 5 opens the second line, because one line exists and
		// starts[1] is 5. The first start has to be 0, or all.back() would have no line to return.
		if (all.size() < starts.size() && starts[all.size()] == number) {
			all.emplace_back();
		}
		add(all.back(), letters[number], number);
	}
	for (Line& line : all) {
		// Spacing goes between lines, not above the first: heights of 20 and 30 with a spacing of
		// 5 give tops of 0 and 25 and a total height of 55.
		line.top = size.height + (size.height > 0 ? spacing : 0);
		size = {std::max(size.width, line.size.width), line.top + line.size.height};
	}
}

void RichText::Lines::add(Line& line, const Letter& letter, std::size_t number)
{
	if (line.pieces.empty() || line.pieces.back().part != letter.part) {
		line.pieces.push_back({.part = letter.part, .text = letter.text, .firstLetter = number, .x = line.size.width});
	}
	Piece& piece = line.pieces.back();
	// Letters of one part follow each other in the same string, so moving the end of the view is
	// enough and nothing is copied.
	piece.text = {piece.text.data(), letter.text.data() + letter.text.size()};
	++piece.letterCount;
	// All letters of a part are equally high, while the line takes the height of its tallest one.
	piece.size = {piece.size.width + letter.size.width, letter.size.height};
	line.size = {line.size.width + letter.size.width, std::max(line.size.height, letter.size.height)};
}

const RichText::Lines& RichText::laidOut() const
{
	if (!lines) {
		lines = std::make_shared<Lines>(letters(), contentSize().width, spacing);
	}
	return *lines;
}

Size RichText::textSize() const
{
	return laidOut().size;
}

std::size_t RichText::letterCount() const
{
	return laidOut().letterCount;
}

void RichText::draw(Canvas& canvas) const
{
	const double height = contentSize().height;
	const Rect seen = canvas.visibleArea();
	const auto& all = laidOut().all;
	const auto isAbove = [&](const Lines::Line& line) {
		return height - line.top - line.size.height > seen.y + seen.height;
	};
	for (auto line = std::ranges::partition_point(all, isAbove); line != all.end() && height - line->top > seen.y;
	     ++line) {
		const double y = height - line->top - line->size.height;
		for (const Piece& piece : line->pieces) {
			// The canvas shrinks letters that run wider than measured, unless there is room behind them.
			const bool isLast = &piece == &line->pieces.back();
			const double room = isLast ? contentSize().width - piece.x : 0;
			draw(canvas, piece, {piece.x, y, std::max(piece.size.width, room), line->size.height});
		}
	}
}

void RichText::draw(Canvas& canvas, const Piece& piece, Rect area) const
{
	const Part& part = *piece.part;
	TextStyle style = caption->style();
	style.size = part.run.fontSize.value_or(style.size);
	style.color = part.run.color.value_or(style.color).through(color);
	// Letters that fade in are drawn together with those before them, so that the distances between letters never
	// change. Each layer is one letter shorter, and adds the opacity that its last letter lacks.
	double drawn = 0;
	for (std::size_t count = piece.letterCount; count > 0 && drawn < 1; --count) {
		const double letter = static_cast<double>(piece.firstLetter + count - 1);
		// With 5 letters shown and a fading of 4, letters 0 and 1 are opaque, and letters 2, 3 and
		// 4 have 0.75, 0.5 and 0.25.
		const double opacity = std::clamp((shownLetters - letter) / fadingLetters, 0.0, 1.0);
		if (opacity <= drawn) {
			continue;
		}
		// A layer only covers what shows through those before it. To get from 0.25 to 0.5 it needs
		// 0.25 / 0.75, a third.
		canvas.setOpacity((opacity - drawn) / (1 - drawn));
		drawn = opacity;
		// A picture is the only letter of its part, so it takes a single layer. It is centred in
		// the height of its line.
		if (part.art) {
			canvas.draw(*part.art,
			            {area.x, area.centre().y - piece.size.height / 2, piece.size.width, piece.size.height}, color);
		} else {
			canvas.draw(firstCharacters(piece.text, count), style, area);
		}
	}
}

std::shared_ptr<Widget> RichText::another() const
{
	const auto copy = make<RichText>();
	// The lines are not copied, because they point into the parts of this object. The copy builds
	// its own when it needs them.
	copy->parts = parts;
	copy->spacing = spacing;
	return copy;
}

} // namespace engine
