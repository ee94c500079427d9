/*
 * Lays out the text of a control for its box and draws it line by line. The setters mark the kept
 * lines as outdated with {-1, -1}, and draw() calls fit() only if the box has another size than
 * the one they were made for. readableName() stands apart and turns names into words.
 */
#include "engine/Caption.h"

#include "engine/Measure.h"
#include "engine/Text.h"

#include <algorithm>
#include <cctype>
#include <ranges>

namespace engine {

void Caption::setText(std::string_view text)
{
	content = text;
	wasGiven = true;
	fitted = {-1, -1};
}

void Caption::setPlaceholder(std::string_view text)
{
	placeholder = text;
	fitted = {-1, -1};
}

void Caption::setStyle(const TextStyle& style)
{
	look = style;
	fitted = {-1, -1};
}

void Caption::fit(Size box) const
{
	constexpr double smallest = 0.6;
	constexpr double step = 0.05;
	fitted = box;
	std::vector<std::string_view> broken;
	std::size_t room = 1;
	const auto isCut = [&](std::string_view line) { return fittingStart(line, size, box.width).size() < line.size(); };
	for (double share = 1; share >= smallest; share -= step) {
		size = look.size * share;
		// The 0.01 keeps a rounding error from costing a row when the rows fill the box exactly.
		room = std::max<std::size_t>(1, static_cast<std::size_t>(box.height / (size * lineHeight) + 0.01));
		// One row more than fits is asked for, so that a text that is too long shows as
		// broken.size() > room. If the last size fails too, its lines are kept and cut below.
		broken = textLines(wasGiven ? content : placeholder, size, room > 1 ? box.width : 0, room + 1);
		if (broken.size() <= room && std::ranges::none_of(broken, isCut)) {
			break;
		}
	}
	lines.clear();
	for (const std::string_view line : broken | std::views::take(room)) {
		lines.emplace_back(fittingStart(line, size, box.width));
	}
}

void Caption::draw(Canvas& canvas, Rect box, Color color) const
{
	if ((wasGiven ? content : placeholder).empty()) {
		return;
	}
	if (fitted != Size{box.width, box.height}) {
		fit({box.width, box.height});
	}
	const double height = size * lineHeight;
	TextStyle style = look;
	style.size = size;
	style.color = color;
	// y grows upwards: with the centre at 50 and two rows of 30, the block starts at 80 and the
	// rows lie at 50 and 20.
	double y = box.centre().y + height * static_cast<double>(lines.size()) / 2;
	for (const std::string& line : lines) {
		y -= height;
		canvas.draw(line, style, {box.x, y, box.width, height});
	}
}

std::string readableName(std::string_view name)
{
	name = name.substr(name.find_last_of('/') + 1);
	name = name.substr(0, name.find_last_of('.'));
	static constexpr std::string_view kinds[] = {"T",    "Btn",  "btn",   "Bnt",   "Button", "Text",
	                                             "text", "Icon", "Image", "Panel", "Label",  "words"};
	std::string readable;
	for (const std::string& part : split(name, '_')) {
		if (part.empty() || std::ranges::find(kinds, part) != std::end(kinds)) {
			continue;
		}
		readable += readable.empty() ? "" : " ";
		for (std::size_t i = 0; i < part.size(); ++i) {
			const auto upper = [&](std::size_t at) { return std::isupper(static_cast<unsigned char>(part[at])) != 0; };
			// A capital after another capital starts no word: "ItemHP" becomes "Item HP", but
			// "HPBar" stays whole.
			if (i > 0 && upper(i) && !upper(i - 1)) {
				readable += ' ';
			}
			readable += part[i];
		}
	}
	for (const std::string_view kind : kinds) {
		// Catches kinds that were joined to the name: "BtnClose" is "Btn Close" by now and becomes
		// "Close".
		if (readable.starts_with(std::string(kind) + ' ')) {
			readable.erase(0, kind.size() + 1);
		}
	}
	// A name such as "T_Icon" consists of kinds only.
	return readable.empty() ? std::string(name.substr(name.find_last_of('_') + 1)) : readable;
}

} // namespace engine
