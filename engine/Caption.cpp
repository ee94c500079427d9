#include "engine/Caption.h"

#include "engine/Measure.h"
#include "engine/Text.h"

#include <algorithm>
#include <cctype>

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
	for (double share = 1; share >= smallest; share -= step) {
		size = look.size * share;
		room = std::max<std::size_t>(1, static_cast<std::size_t>(box.height / (size * lineHeight) + 0.01));
		broken = textLines(wasGiven ? content : placeholder, size, room > 1 ? box.width : 0);
		const bool tooWide =
		    std::ranges::any_of(broken, [&](std::string_view line) { return textWidth(line, size) > box.width; });
		if (broken.size() <= room && !tooWide) {
			break;
		}
	}
	lines.clear();
	broken.resize(std::min(broken.size(), room));
	for (const std::string_view line : broken) {
		lines.emplace_back(textLines(line, size, box.width).front());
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
			if (i > 0 && upper(i) && !upper(i - 1)) {
				readable += ' ';
			}
			readable += part[i];
		}
	}
	for (const std::string_view kind : kinds) {
		if (readable.starts_with(std::string(kind) + ' ')) {
			readable.erase(0, kind.size() + 1);
		}
	}
	// Nothing but the kind: "T_Icon".
	return readable.empty() ? std::string(name.substr(name.find_last_of('_') + 1)) : readable;
}

} // namespace engine
