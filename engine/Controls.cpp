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

void Button::draw(Canvas& canvas) const
{
	const Rect area = within(contentSize());
	const Picture* const shown = looksDisabled() ? art({Look::Disabled, Look::Normal})
	                             : isPressed()   ? art({Look::Pressed, Look::Normal})
	                                             : art({Look::Normal});
	if (shown) {
		canvas.draw(*shown, area, looksDisabled() ? mix(color, palette::ink, 0.4) : color);
	} else {
		const Color base = looksDisabled() ? mix(palette::ash, palette::ink, 0.4) : palette::lacquer;
		canvas.fill(area, isPressed() ? mix(base, palette::ink, 0.4) : base, 255, radius);
		canvas.frame(area, looksDisabled() ? palette::ash : palette::bronze, 2, radius);
	}
	if (!shown || !caption->showsPlaceholder()) {
		caption->draw(canvas, within(contentSize(), 6), looksDisabled() ? palette::ash : caption->style().color);
	}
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
		canvas.fill(area, ownColor(label.text()), 255, radius);
		label.draw(canvas, within(contentSize(), 4));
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
	caption->draw(canvas, within(contentSize()), caption->showsPlaceholder() ? palette::ash : caption->style().color);
}

std::shared_ptr<Widget> Text::another() const
{
	const auto copy = make<Text>();
	copy->box = box;
	return copy;
}

CheckBox::CheckBox()
{
	caption = std::make_unique<Caption>();
	caption->setStyle({.size = 20, .color = palette::paper, .align = TextStyle::Align::Centre});
	hasPictures = true;
	isForTouches = true;
	setContentSize({120, 44});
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
	const Rect area = within(contentSize());
	const Picture* const shown = looksDisabled() ? art({Look::Disabled, Look::Normal})
	                             : selected      ? art({Look::Selected, Look::Normal})
	                                             : art({Look::Normal});
	const Picture* const mark = looksDisabled() ? art({Look::MarkDisabled, Look::Mark}) : art({Look::Mark});
	if (shown) {
		canvas.draw(*shown, area, color);
	} else {
		const Color base = selected ? palette::jade : palette::board;
		canvas.fill(area, looksDisabled() ? mix(base, palette::ash, 0.4) : base, 255, radius);
		canvas.frame(area, selected ? palette::gold : palette::ash, 2, radius);
	}
	if (mark && selected) {
		canvas.draw(*mark, area, color);
	}
	if (!shown || !caption->showsPlaceholder()) {
		caption->draw(canvas, within(contentSize(), 6), looksDisabled() ? palette::ash : caption->style().color);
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
