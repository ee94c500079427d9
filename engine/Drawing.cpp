/*
 * Turns short texts of shapes into SVG elements and paints them in the size that is asked for. The
 * constructor sends each text through a Writer, which picks the style by the first word, lets
 * outline() begin the element and adds the colours that inkOf() finds. The elements are joined in
 * one string, where later ones cover earlier ones; add() appends another drawing's string as a
 * group. bounds() and picture() hand the string to paint(). Colour names are looked up through
 * drawings(), which keeps what it has read.
 */
#include "engine/Drawing.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Single.h"
#include "engine/Text.h"
#include "engine/Value.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <sstream>
#include <vector>

namespace engine {

namespace {

constexpr double inkWidth = 2;

std::string attribute(std::string_view name, std::string_view value)
{
	return " " + std::string(name) + "='" + std::string(value) + "'";
}

std::string attribute(std::string_view name, double value)
{
	return attribute(name, numberText(value));
}

struct Element {
	std::string_view name;
	std::vector<std::string_view> numbers;
};

// What SVG files call the shapes with names, and their numbers.
const std::map<std::string_view, Element> elements{
    {"circle", {"circle", {"cx", "cy", "r"}}},
    {"oval", {"ellipse", {"cx", "cy", "rx", "ry"}}},
    {"box", {"rect", {"x", "y", "width", "height", "rx"}}},
};

// Reads the rest of a shape and writes the beginning of its element, to which the colours are added.
std::string outline(std::istream& words)
{
	std::string word;
	words >> word;
	if (const auto named = elements.find(word); named != elements.end()) {
		std::string element = "<" + std::string(named->second.name);
		for (const std::string_view number : named->second.numbers) {
			// A number missing from the text leaves out its attribute: a box with four numbers
			// gets no rx and keeps square corners.
			if (words >> word) {
				element += attribute(number, word);
			}
		}
		return element;
	}
	if (!word.starts_with('M')) {
		logMistake("a drawing has an unknown shape: " + word);
	}
	// The first word has already been taken from the stream, so it is joined with the rest again:
	// "M24" and " 4V44" become "M24 4V44".
	std::string rest;
	std::getline(words, rest);
	return "<path" + attribute("d", word + rest);
}

struct Ink {
	Color color;
	double opacity = 1;
};

// Reads "#rrggbb" or "#rrggbbaa".
Ink readCode(std::string_view code)
{
	std::uint32_t number = 0;
	// Reads behind the "#". In "#e0b04080" the lowest byte, 0x80, gives the opacity 128 / 255,
	// about 0.5; the shift by 8 then leaves 0xe0b040, which is split into 224, 176 and 64.
	std::from_chars(code.data() + 1, code.data() + code.size(), number, 16);
	const bool hasOpacity = code.size() > 7;
	const double opacity = hasOpacity ? (number & 255) / 255.0 : 1;
	number >>= hasOpacity ? 8 : 0;
	const auto channel = [number](int shift) { return static_cast<int>(number >> shift & 255); };
	return {{channel(16), channel(8), channel(0)}, opacity};
}

Color towards(int target, Color color)
{
	constexpr double step = 0.25;
	// Goes a quarter of the remaining way, so a channel from 0 to 255 stays in that range: 176
	// becomes 196 towards 255 and 132 towards 0.
	const auto channel = [target](int value) { return static_cast<int>(std::lround(value + (target - value) * step)); };
	return {channel(color.red), channel(color.green), channel(color.blue)};
}

Ink inkOf(std::string_view color)
{
	if (color.ends_with('+') || color.ends_with('-')) {
		// Each call takes off the last sign, so the signs take effect from left to right: "gold++"
		// is lightened twice. The opacity is kept.
		const Ink ink = inkOf(color.substr(0, color.size() - 1));
		return {towards(color.ends_with('+') ? 255 : 0, ink.color), ink.opacity};
	}
	if (color.starts_with('#')) {
		return readCode(color);
	}
	const std::string& code = drawings("colors")[color].text();
	if (!code.starts_with('#')) {
		logMistake("drawings have no colour \"" + std::string(color) + "\"");
		return {};
	}
	return readCode(code);
}

// Writes the shapes of one drawing as elements of an SVG file.
class Writer {
public:
	explicit Writer(const Drawing::Colors& own) : own(own) {}

	std::string element(std::string_view shape) const
	{
		std::istringstream words{std::string(shape)};
		std::string style;
		std::string color;
		words >> style;
		if (style == "line" || style == "rod") {
			double width = 0;
			words >> width >> color;
			// Built once for both lines of a rod, since outline() uses up the words.
			const std::string way = outline(words) + attribute("fill", "none");
			const auto line = [&](double thick, std::string_view ink) {
				return way + attribute("stroke-width", thick) + colored("stroke", ink) + "/>";
			};
			// The ink comes first and the colour covers its middle: "rod 3" puts a line of 3 over
			// ink 7 wide, which leaves 2 on each side.
			return (style == "rod" ? line(width + 2 * inkWidth, "ink") : "") + line(width, color);
		}
		if (style == "flat") {
			words >> color;
			return outline(words) + colored("fill", color) + "/>";
		}
		// Here the first word was no style but the colour of the filling.
		return outline(words) + colored("fill", style) + colored("stroke", "ink") +
		       attribute("stroke-width", inkWidth) + "/>";
	}

private:
	// The attributes for something filled or drawn with a colour.
	std::string colored(const std::string& attributes, std::string_view color) const
	{
		// Signs are split off before the lookup and put back afterwards. If own maps "leaf" to
		// "green", "leaf+" is passed on as "green+". The replacement isn't looked up in own again,
		// so one own name can't stand for another.
		const std::string_view name = color.substr(0, color.find_last_not_of("+-") + 1);
		const auto known = own.find(name);
		const std::string steps(color.substr(name.size()));
		const Ink ink = inkOf(known == own.end() ? color : known->second + steps);
		return attribute(attributes, colorCode(ink.color)) +
		       (ink.opacity < 1 ? attribute(attributes + "-opacity", ink.opacity) : "");
	}

	// Only a reference, so the map must outlive the writer. The constructor of Drawing uses its
	// writer just while it runs.
	const Drawing::Colors& own;
};

// Never returns null.
Pixels paint(const std::string& shapes, Rect area, int width, int height)
{
	// The upper edge of the area, y + height, becomes the smallest y of the view: an area from -40
	// up to 0 begins at 0.
	std::string view;
	// y runs downwards in SVG files.
	for (const double number : {area.x, -area.y - area.height, area.width, area.height}) {
		view += numberText(number) + " ";
	}
	const Pixels painted =
	    readPicture("<svg" + attribute("width", width) + attribute("height", height) + attribute("viewBox", view) +
	                attribute("preserveAspectRatio", "none") + "><g" + attribute("stroke-linejoin", "round") +
	                attribute("stroke-linecap", "round") + ">" + shapes + "</g></svg>");
	// An unreadable drawing is replaced by a new picture of the same size.
	return painted ? painted : makePicture(width, height);
}

} // namespace

std::string colorCode(Color color)
{
	// Room for "#", six digits and the final zero. The masks keep every channel at two digits.
	char code[8];
	std::snprintf(code, sizeof code, "#%02x%02x%02x", color.red & 255, color.green & 255, color.blue & 255);
	return code;
}

Color colorNamed(std::string_view color)
{
	return inkOf(color).color;
}

Drawing::Drawing(const Value& shapes, const Colors& own)
{
	const Writer writer(own);
	for (const Value& shape : shapes.items()) {
		svg += writer.element(shape.text());
	}
}

void Drawing::add(const Drawing& other, const Transform& place)
{
	std::string matrix;
	// Transforms have y upwards and SVG has it downwards, so b, c and the vertical move change
	// their signs: a move by (10, 5) is written as 10 and -5.
	for (const double number : {place.a, -place.b, -place.c, place.d, place.move.x, -place.move.y}) {
		matrix += numberText(number) + " ";
	}
	svg += "<g" + attribute("transform", "matrix(" + matrix + ")") + ">" + other.svg + "</g>";
}

Rect Drawing::bounds(Rect area) const
{
	// Painted smaller, which is faster and precise enough.
	constexpr int scale = 2;
	const Box seen =
	    visiblePart(paint(svg, area, static_cast<int>(area.width / scale), static_cast<int>(area.height / scale)));
	// Rows are counted from the top, but the result needs the lower edge: in an area 64 high, a
	// bottom at row 30 gives area.y + 64 - 60.
	return {area.x + scale * seen.left, area.y + area.height - scale * seen.bottom,
	        static_cast<double>(scale * seen.width()), static_cast<double>(scale * seen.height())};
}

PicturePtr Drawing::picture(Rect area, int finest) const
{
	// The function holds its own copy of the shapes, so a later add() doesn't change pictures made
	// before. Width and height are limited separately: with a finest of 128, a request for 300 x
	// 100 paints 128 x 100.
	return std::make_shared<Picture>(Size{area.width, area.height},
	                                 [shapes = svg, area, finest](int width, int height) {
		                                 return paint(shapes, area, std::min(width, finest), std::min(height, finest));
	                                 });
}

const Value& drawings(std::string_view name)
{
	struct Read {
		std::map<std::string, Value, std::less<>> files;
	};
	auto& known = single<Read>().files;
	if (const auto read = known.find(name); read != known.end()) {
		return read->second;
	}
	const std::string file = "drawings/" + std::string(name) + ".json";
	std::string mistake;
	const auto text = files().read(file);
	const auto content = text ? readJson(*text, &mistake) : std::nullopt;
	if (text && !content) {
		logMistake(file + ": " + mistake);
	}
	// Failures are stored as an empty Value, too, so a broken file is read and reported once.
	// Entries of a map stay in place, so returned references remain valid when other files are
	// added.
	return known.emplace(name, content.value_or(Value())).first->second;
}

} // namespace engine
