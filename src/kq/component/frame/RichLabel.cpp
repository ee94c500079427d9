/*
 * Turns markup or ready chat elements into runs of a rich text, and can let the letters fade in
 * one by one. Every way to set a new text goes through setText(), which ends a running fade and
 * forgets the shown markup. The fade is one action under a fixed tag, which playEnded() stops.
 */
#include "kq/component/frame/RichLabel.h"

#include "kq/util/Labels.h"
#include "kq/util/Markup.h"

#include "engine/Actions.h"
#include "engine/Log.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace {

constexpr int fadeTag = 99;

std::optional<double> numberIn(std::string_view text)
{
	double number = 0;
	// Reads as far as the text is a number, so "24px" gives 24. An empty text, 0 and negative
	// numbers give nothing, and the caller's default applies.
	const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
	return read.ec == std::errc() && number > 0 ? std::optional(number) : std::nullopt;
}

} // namespace

std::shared_ptr<RichLabel> RichLabel::create(const Options& options)
{
	const auto label = engine::make<RichLabel>();
	label->setAnchor({0, 1});
	label->setContentSize(options.dimensions);
	label->setFontSize(options.fontSize);
	label->setTextColor(options.fontColor);
	Utils::addStrokeOrShadow(*label);
	label->setLabelString(options.text);
	return label;
}

void RichLabel::setLabelString(std::string_view markup)
{
	// The same markup again is left alone, so that a running fade goes on. Empty markup is never
	// skipped: shownMarkup is also empty after setText() or setElements(), when the label may well
	// show something.
	if (!markup.empty() && markup == shownMarkup) {
		return;
	}
	setText("");
	// Only after setText(), which clears it.
	shownMarkup = markup;
	for (const Utils::MarkupRun& run : Utils::parseMarkup(markup)) {
		append({.text = run.text,
		        .color = Utils::convertColor(run.attribute("fontColor"), textColor()),
		        .fontSize = numberIn(run.attribute("fontSize")),
		        .picture = std::string(run.attribute("image")),
		        .pictureScale = numberIn(run.attribute("scale")).value_or(1)});
	}
}

void RichLabel::setElements(const std::vector<Utils::ChatElement>& elements)
{
	setText("");
	for (const Utils::ChatElement& element : elements) {
		append({.text = element.text, .color = element.fontColor, .fontSize = element.fontSize});
	}
}

void RichLabel::setText(std::string_view text)
{
	playEnded();
	shownMarkup.clear();
	RichText::setText(text);
}

void RichLabel::playFadeInAnim(double speed)
{
	playEnded();
	const auto letters = static_cast<double>(letterCount());
	if (letters == 0) {
		return;
	}
	constexpr double fadeTime = 0.2;
	const double duration = letters / speed; // until the last letter begins to appear
	// The first letter begins at 0 and the last at the end of the duration, so there is one
	// interval fewer than letters; a single letter must not divide by 0. For example, 11 letters
	// at a speed of 11 take 1 second, one begins every 0.1 seconds, and each fades over 2
	// intervals.
	const double interval = duration / std::max(1.0, letters - 1);
	const double fading = fadeTime / interval;
	const auto show = [=, this](double done) {
		const double passed = done * (duration + fadeTime);
		isPlaying = passed < duration;
		showLetters(passed / interval, fading);
	};
	// Hides the letters and sets isPlaying right away, before the action takes its first step.
	show(0);
	run(engine::sequence(engine::during(duration + fadeTime, show), engine::call([this] { showLetters(); })), fadeTag);
}

void RichLabel::playEnded()
{
	if (isPlaying) {
		engine::log("play ended");
	}
	stopAction(fadeTag);
	isPlaying = false;
	showLetters();
}
