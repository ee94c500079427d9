#include "engine/Controls.h"

#include "engine/Measure.h"
#include "engine/Palette.h"
#include "engine/Picture.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>

namespace engine {

namespace {

Rect within(Size size, double margin = 0)
{
	return {margin, margin, size.width - 2 * margin, size.height - 2 * margin};
}

Color mix(Color a, Color b, double share)
{
	const auto channel = [share](int from, int to) { return static_cast<int>(from + (to - from) * share); };
	return {channel(a.red, b.red), channel(a.green, b.green), channel(a.blue, b.blue)};
}

constexpr double radius = 6;

// Always the same for the same name, and never loud.
Color ownColor(std::string_view name)
{
	static constexpr Color colors[] = {{84, 96, 108}, {104, 88, 76}, {78, 102, 90},
	                                   {108, 80, 84}, {98, 98, 72},  {86, 80, 106}};
	return colors[std::hash<std::string_view>()(name) % std::size(colors)];
}

} // namespace

Panel::Panel()
{
	setAnchor({0, 0});
}

void Panel::setBackground(Color background, double strength)
{
	color = background;
	filled = strength;
}

void Panel::draw(Canvas& canvas) const
{
	if (filled > 0) {
		canvas.fill(within(contentSize()), color, filled, hasRim ? radius : 0);
	}
	if (hasRim) {
		canvas.frame(within(contentSize()), palette::bronze, 1.5, radius);
	}
}

std::shared_ptr<Widget> Panel::another() const
{
	const auto copy = make<Panel>();
	copy->filled = filled;
	copy->hasRim = hasRim;
	return copy;
}

Button::Button(std::string_view text, Size size)
{
	caption = std::make_unique<Caption>();
	caption->setStyle({.color = palette::paper, .align = TextStyle::Align::Centre});
	if (!text.empty()) {
		caption->setText(text);
	}
	hasPictures = true;
	isForTouches = true;
	setContentSize(size);
}

// A button whose art is missing says what the art would have shown.
void Button::contentChanged()
{
	if (!picture().empty()) {
		caption->setPlaceholder(readableName(picture()));
	}
}

void Button::drawFace(Canvas& canvas, const Picture* shown, Color base, Color rim) const
{
	const Rect area = within(contentSize());
	const auto dull = [this](Color bright) {
		const Color own = bright.through(color);
		return looksDisabled() ? mix(own, palette::ash, 0.6) : own;
	};
	if (shown) {
		canvas.draw(*shown, area, dull({}));
	} else {
		canvas.fill(area, dull(isPressed() ? mix(base, palette::ink, 0.4) : base), 255, radius);
		canvas.frame(area, dull(rim), 2, radius);
	}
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
	if (const Picture* shown = art({Look::Normal})) {
		canvas.draw(*shown, area, color);
	} else if (!label.text().empty()) {
		canvas.fill(area, ownColor(label.text()).through(color), 255, radius);
		label.draw(canvas, within(contentSize(), 4), label.style().color.through(color));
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
	if (!text.empty()) {
		setText(text);
	}
}

void Text::setContentSize(Size size)
{
	box = size;
	contentChanged();
}

void Text::setAlign(TextStyle::Align align)
{
	TextStyle style = caption->style();
	style.align = align;
	caption->setStyle(style);
}

void Text::contentChanged()
{
	const Size needed = measure(caption->text(), caption->style().size, box.width);
	Node::setContentSize({box.width > 0 ? box.width : needed.width, box.height > 0 ? box.height : needed.height});
}

void Text::draw(Canvas& canvas) const
{
	const Color own = caption->showsPlaceholder() ? palette::ash : caption->style().color;
	caption->draw(canvas, within(contentSize()), own.through(color));
}

std::shared_ptr<Widget> Text::another() const
{
	const auto copy = make<Text>();
	copy->box = box;
	return copy;
}

CheckBox::CheckBox() : Button("", {120, 44})
{
	setFontSize(20);
}

void CheckBox::tapped()
{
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
	filled = std::isnan(percent) ? 0 : std::clamp(percent, 0.0, 100.0);
}

void ProgressBar::draw(Canvas& canvas) const
{
	const double share = filled / 100;
	const auto part = [&](Rect all) {
		(upwards ? all.height : all.width) *= share;
		return all;
	};
	const Rect area = within(contentSize());
	if (const Picture* shown = art({Look::Normal})) {
		// Pictures count from their top.
		canvas.draw(*shown, part(area), color, upwards ? Rect{0, 1 - share, 1, share} : Rect{0, 0, share, 1});
		return;
	}
	constexpr double round = 4;
	canvas.fill(area, palette::ink, 255, round);
	canvas.fill(part(within(contentSize(), 2)), palette::jade, 255, round - 2);
	canvas.frame(area, palette::ash, 1, round);
}

std::shared_ptr<Widget> ProgressBar::another() const
{
	const auto copy = make<ProgressBar>();
	copy->filled = filled;
	copy->upwards = upwards;
	return copy;
}

} // namespace engine
