/*
 * Draws the basic controls in their own coordinates, with y growing upwards. Those that can have
 * pictures ask art() for one that suits their state and otherwise paint a shape in palette
 * colours, so they stay recognisable without image files. Button and CheckBox share drawFace(),
 * and contentChanged() derives names and sizes from the current text or picture. The another()
 * functions create a new control and set the fields that make it look alike.
 */
#include "engine/Controls.h"

#include "engine/Measure.h"
#include "engine/Palette.h"
#include "engine/Picture.h"
#include "engine/Text.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>

namespace engine {

namespace {

// The margin is taken off on each side: 120 x 44 with a margin of 6 gives {6, 6, 108, 32}. Nothing
// is clamped, so a size below twice the margin turns negative.
Rect within(Size size, double margin = 0)
{
	return {margin, margin, size.width - 2 * margin, size.height - 2 * margin};
}

// A share of 0 gives a and 1 gives b; 200 and 0 with a share of 0.25 give 150. Fractions are cut
// off.
Color mix(Color a, Color b, double share)
{
	const auto channel = [share](int from, int to) { return static_cast<int>(from + (to - from) * share); };
	return {channel(a.red, b.red), channel(a.green, b.green), channel(a.blue, b.blue)};
}

constexpr double radius = 6;
// The size of a picture in front of a text, in font sizes.
constexpr double pictureSize = 1.3;

// A muted colour that depends on the name only.
Color ownColor(std::string_view name)
{
	static constexpr Color colors[] = {{84, 96, 108}, {104, 88, 76}, {78, 102, 90},
	                                   {108, 80, 84}, {98, 98, 72},  {86, 80, 106}};
	// std::hash promises the same result only within one run, so nothing that is stored may depend
	// on which colour a name gets.
	return colors[std::hash<std::string_view>()(name) % std::size(colors)];
}

// A shape that looks like it can be pressed: lit from above, with a dark edge below.
void drawRaised(Canvas& canvas, Rect area, Color base, Color rim, bool isPressed)
{
	const Color face = isPressed ? mix(base, palette::ink, 0.35) : base;
	const double edge = isPressed ? 0 : 3;
	// This strip is the dark edge. The face covers all but its lowest 3 points; the additional two
	// radii hide its rounded top behind the face. When pressed, the edge is 0 and the strip
	// disappears.
	canvas.fill({area.x, area.y, area.width, std::min(area.height, edge + 2 * radius)}, mix(face, palette::ink, 0.5),
	            255, radius);
	canvas.fill({area.x, area.y + edge, area.width, area.height - edge}, face, 255, radius);
	canvas.fill({area.x, area.y + area.height / 2, area.width, area.height / 2}, mix(face, rim, 0.1), 255, radius);
	canvas.frame(area, rim, 2, radius);
}

// Image files fill the whole area. What is painted in their place keeps its shape.
void drawArt(Canvas& canvas, const Picture& picture, Rect area, Color tint)
{
	if (picture.isPainted()) {
		const Size size = picture.size();
		// The smaller factor makes the whole picture fit: 50 x 50 in an area of 200 x 100 is
		// doubled to 100 x 100 and centred, with 50 left free on both sides.
		const double scale = std::min(area.width / size.width, area.height / size.height);
		const Point centre = area.centre();
		area = {centre.x - size.width * scale / 2, centre.y - size.height * scale / 2, size.width * scale,
		        size.height * scale};
	}
	canvas.draw(picture, area, tint);
}

// Stands in for a picture whose file is missing.
void drawField(Canvas& canvas, Rect area, Color field)
{
	canvas.fill(area, field, 255, radius);
	canvas.frame(area, mix(field, palette::paper, 0.2), 2, radius);
}

// The colour of a quality, darkened so that the name on it is readable.
Color fieldOf(Color subject)
{
	return mix(subject, palette::board, 0.75);
}

} // namespace

Panel::Panel()
{
	setAnchor({0, 0});
}

// The strength is an opacity up to 255. At 0 nothing is filled, and only the rim is drawn, if
// there is one.
void Panel::setBackground(Color background, double strength)
{
	color = background;
	filled = strength;
}

void Panel::draw(Canvas& canvas) const
{
	const Rect area = within(contentSize());
	if (filled > 0) {
		canvas.fill(area, color, filled, rim ? radius : 0);
	}
	if (rim) {
		canvas.frame(area, *rim, 2, radius);
		canvas.frame(within(contentSize(), 4), mix(color, *rim, 0.3), 1, radius - 2);
	}
}

// The fields are set one by one, so a new field of the class keeps its default in copies until it
// is added here.
std::shared_ptr<Widget> Panel::another() const
{
	const auto copy = make<Panel>();
	copy->filled = filled;
	copy->rim = rim;
	return copy;
}

Button::Button(std::string_view text, Size size)
{
	// The caption has to exist before anything else happens, because contentChanged() and
	// drawFace() use it without a check.
	caption = std::make_unique<Caption>();
	caption->setStyle({.color = palette::paper, .align = TextStyle::Align::Centre});
	// Even an empty text counts as given and would suppress the placeholder, so it is not passed
	// on.
	if (!text.empty()) {
		caption->setText(text);
	}
	hasPictures = true;
	isForTouches = true;
	setContentSize(size);
}

// Without art, the button shows the name of its picture.
void Button::contentChanged()
{
	if (!picture().empty()) {
		caption->setPlaceholder(readableName(picture()));
	}
}

// Tries the given picture, then the sign, then a field in the quality's colour, and last the
// raised shape, the only one that uses base and rim.
void Button::drawFace(Canvas& canvas, const Picture* shown, Color base, Color rim) const
{
	const Rect area = within(contentSize());
	// Everything on the button goes through this, so that picture, shape and caption fade
	// together. When disabled, a red of 190 becomes 190 + (90 - 190) * 0.7 = 120.
	const auto dull = [this](Color bright) {
		const Color own = bright.through(color);
		return looksDisabled() ? mix(own, {90, 84, 80}, 0.7) : own;
	};
	shown = shown ? shown : art({Look::Sign});
	if (shown) {
		drawArt(canvas, *shown, area, dull({}));
	} else if (fieldColor) {
		drawField(canvas, area, dull(fieldOf(*fieldColor)));
	} else {
		drawRaised(canvas, area, dull(base), dull(rim), isPressed());
	}
	// The placeholder only names the missing art, so it is left out once a picture is shown. A
	// text that was set is drawn over the picture.
	if (!shown || !caption->showsPlaceholder()) {
		caption->draw(canvas, within(contentSize(), 6), dull(caption->style().color));
	}
}

void Button::draw(Canvas& canvas) const
{
	const Look look = looksDisabled() ? Look::Disabled : isPressed() ? Look::Pressed : Look::Normal;
	drawFace(canvas, art({look, Look::Normal}), palette::lacquer, palette::bronze);
}

Image::Image(std::string_view picture, Size size)
{
	label.setStyle({.size = 18, .color = palette::paper, .align = TextStyle::Align::Centre});
	hasPictures = true;
	setContentSize(size);
	if (!picture.empty()) {
		setPicture(picture);
	}
}

void Image::contentChanged()
{
	label.setText(readableName(picture()));
}

void Image::draw(Canvas& canvas) const
{
	const Rect area = within(contentSize());
	if (const Picture* shown = art({Look::Normal, Look::Sign})) {
		drawArt(canvas, *shown, area, color);
	} else if (!label.text().empty()) {
		drawSubject(canvas, area);
	}
}

void Image::drawSubject(Canvas& canvas, Rect area) const
{
	const Color field = fieldColor ? fieldOf(*fieldColor) : ownColor(label.text());
	// The search covers the whole readable name and respects case. Only an outline is drawn then,
	// without field or name.
	if (label.text().find("Frame") != std::string::npos) {
		// A frame lies above an icon and must not hide it.
		canvas.frame(area, mix(field, palette::paper, 0.3).through(color), 4, radius);
		return;
	}
	drawField(canvas, area, field.through(color));
	const Color nameColor = label.style().color.through(color);
	constexpr double small = 44;
	if (area.width > small) {
		label.draw(canvas, within(contentSize(), 6), nameColor);
	} else {
		// Small icons have room for the first character only.
		const double size = std::min(area.width, area.height) * 0.6;
		const TextStyle style{.size = size, .color = nameColor, .align = TextStyle::Align::Centre};
		canvas.draw(firstCharacters(label.text(), 1), style, area);
	}
}

std::shared_ptr<Widget> Image::another() const
{
	const auto copy = make<Image>();
	copy->label = label;
	return copy;
}

Text::Text(std::string_view text, double fontSize, Color textColor)
{
	caption = std::make_unique<Caption>();
	caption->setStyle({.size = fontSize, .color = textColor});
	hasPictures = true;
	if (!text.empty()) {
		setText(text);
	}
}

// Keeps the wanted size apart from the real one, which contentChanged() works out. A side of 0
// adapts to the content.
void Text::setContentSize(Size size)
{
	box = size;
	contentChanged();
}

void Text::setAlign(TextStyle::Align align)
{
	// Alignment doesn't affect the measured size, so contentChanged() is not needed here.
	TextStyle style = caption->style();
	style.align = align;
	caption->setStyle(style);
}

void Text::setLabel(std::string_view text)
{
	label = text;
	contentChanged();
}

double Text::labelWidth() const
{
	// Half a font size separates the label from what follows.
	return label.empty() ? 0 : textWidth(label, fontSize()) + fontSize() / 2;
}

double Text::pictureWidth() const
{
	// Includes a gap of 0.3 font sizes: at size 20, the picture takes 26 of 32 points. The room is
	// reserved as soon as a picture is named, even if there is no art to draw.
	return picture().empty() ? 0 : fontSize() * (pictureSize + 0.3);
}

void Text::contentChanged()
{
	const double before = labelWidth() + pictureWidth();
	// The text gets what label and picture leave: with a wanted width of 200 and 70 in front, it
	// is measured for 130.
	needed = measure(caption->text(), fontSize(), std::max(0.0, box.width - before));
	// The base class is called by name because Text's own setContentSize() would overwrite the
	// wanted size and call this function again without end.
	Node::setContentSize(
	    {box.width > 0 ? box.width : before + needed.width, box.height > 0 ? box.height : needed.height});
}

// Draws label and picture and returns the area that is left for the caption. The three are aligned
// as one group, so the caption's area is only as long as its text unless it is aligned left.
Rect Text::drawStart(Canvas& canvas, Rect area) const
{
	const double before = labelWidth() + pictureWidth();
	if (before == 0) {
		return area;
	}
	TextStyle style = caption->style();
	const double room = std::max(0.0, area.width - before);
	const bool isLeft = style.align == TextStyle::Align::Left;
	// The measured and the rendered width can differ. The larger one is taken, as the canvas would
	// shrink letters that don't fit their box.
	const double length =
	    isLeft ? room : std::min(room, std::max(needed.width, canvas.lengthOf(caption->text(), style)));
	// With a width of 300, 70 in front and a text of 100, 130 points are spare: a centred group
	// starts at 65 and one aligned right at 130. Aligned left, length equals room and nothing is
	// shifted.
	double x = area.x + (style.align == TextStyle::Align::Centre ? (room - length) / 2 : room - length);
	if (!label.empty()) {
		const bool isOnButton = dynamic_cast<const Button*>(parent()) != nullptr;
		style.color = (isOnButton ? palette::paper : palette::mist).through(color);
		// labelWidth() contains the gap, and another alignment would move the label into it.
		style.align = TextStyle::Align::Left;
		canvas.draw(label, style, {x, area.y, labelWidth(), area.height});
		x += labelWidth();
	}
	if (const Picture* shown = art({Look::Normal, Look::Sign})) {
		const double size = fontSize() * pictureSize;
		drawArt(canvas, *shown, {x, area.centre().y - size / 2, size, size}, color);
	}
	return {x + pictureWidth(), area.y, length, area.height};
}

void Text::draw(Canvas& canvas) const
{
	Rect area = drawStart(canvas, within(contentSize()));
	const double line = fontSize() * lineHeight;
	// The caption centres its lines, so the area is cut from below to the height of the text: of
	// 100 points, a text of 40 keeps the upper 40. At least one line remains, since a placeholder
	// is not part of the measured text.
	if (caption->style().align == TextStyle::Align::Left && area.height > 2.5 * line) {
		// Paragraphs begin at the top of their box.
		const double spare = std::max(0.0, area.height - std::max(needed.height, line));
		area = {area.x, area.y + spare, area.width, area.height - spare};
	}
	const Color own = caption->showsPlaceholder() ? palette::ash : caption->style().color;
	caption->draw(canvas, area, own.through(color));
}

std::shared_ptr<Widget> Text::another() const
{
	// Wanted and measured size are copied as they are, without measuring again. The copy keeps the
	// caption that its constructor made.
	const auto copy = make<Text>();
	copy->label = label;
	copy->box = box;
	copy->needed = needed;
	return copy;
}

CheckBox::CheckBox() : Button("", {120, 44})
{
	setFontSize(20);
}

void CheckBox::tapped()
{
	// The state changes first, so that the handler already sees the new one. It is called through
	// a copy and may therefore replace changeHandler while it runs.
	selected = !selected;
	if (const auto call = changeHandler) {
		call(selected);
	}
}

void CheckBox::draw(Canvas& canvas) const
{
	const Look look = looksDisabled() ? Look::Disabled : selected ? Look::Selected : Look::Normal;
	drawFace(canvas, art({look, Look::Normal}), selected ? palette::jade : palette::board,
	         selected ? palette::gold : palette::ash);
	// The tick lies over the face and caption. A disabled box shows it too if it is selected, as
	// its face alone wouldn't tell.
	const Look mark = looksDisabled() ? Look::MarkDisabled : Look::Mark;
	if (const Picture* tick = selected ? art({mark, Look::Mark}) : nullptr) {
		canvas.draw(*tick, within(contentSize()), color);
	}
}

std::shared_ptr<Widget> CheckBox::another() const
{
	const auto copy = make<CheckBox>();
	copy->selected = selected;
	return copy;
}

ProgressBar::ProgressBar()
{
	hasPictures = true;
	setContentSize({200, 20});
}

void ProgressBar::setPercent(double percent)
{
	// std::clamp would let NaN through, which results from dividing 0 by 0, for example when there
	// is nothing to count.
	filled = std::isnan(percent) ? 0 : std::clamp(percent, 0.0, 100.0);
}

void ProgressBar::draw(Canvas& canvas) const
{
	const double share = filled / 100;
	// The lower left corner stays in place, so bars grow to the right or upwards: 25 percent of
	// 200 x 20 is 50 x 20.
	const auto part = [&](Rect all) {
		(upwards ? all.height : all.width) *= share;
		return all;
	};
	const Rect area = within(contentSize());
	// Area and picture are reduced by the same share, so the picture is uncovered bit by bit and
	// not squeezed.
	if (const Picture* shown = art({Look::Normal})) {
		// Shares of a picture are measured from its top.
		canvas.draw(*shown, part(area), color, upwards ? Rect{0, 1 - share, 1, share} : Rect{0, 0, share, 1});
		return;
	}
	constexpr double round = 4;
	// The default colour means that none was chosen.
	const Color filling = color == Color() ? palette::jade : color;
	// Low bars have a thin rim, so that something is left to be filled.
	const double rim = std::min({2.0, area.width / 5, area.height / 5});
	canvas.fill(area, palette::ink, 255, round);
	// The share applies to the inside of the rim: a bar of 200 x 20 has a rim of 2, so half of it
	// is 98 of 196 points. At 0 percent the width is 0 and the canvas skips both fills.
	const Rect done = part(within(contentSize(), rim));
	canvas.fill(done, filling, 255, round - 2);
	canvas.fill({done.x, done.y + done.height / 2, done.width, done.height / 2}, mix(filling, palette::paper, 0.2), 255,
	            round - 2);
	canvas.frame(area, palette::bronze, 1, round);
}

std::shared_ptr<Widget> ProgressBar::another() const
{
	const auto copy = make<ProgressBar>();
	copy->filled = filled;
	copy->upwards = upwards;
	return copy;
}

} // namespace engine
