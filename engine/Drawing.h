#pragma once

#include "engine/Geometry.h"

#include <limits>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Picture;
class Value;

// A picture made of simple shapes, which is sharp in every size. Drawings stand in data files, one text for each shape:
//
//	"gold circle 32 32 20"           a gold disc with a line of ink around it
//	"flat gold box 10 10 28 20 4"    a box without the line; the last number rounds its corners
//	"line 3 gold M10 10L38 38"       a line, 3 points wide
//	"rod 3 wood M24 4V44"            a line with ink along its sides, for example a stick
//
// Shapes are circles (centre, radius), ovals (centre, two radii), boxes (upper left corner, width, height, radius) and
// paths as in SVG files. y runs downwards. "gold+" is a lighter gold, "gold-" a darker one.
class Drawing {
public:
	// What the colours of a drawing stand for: names from drawings/colors.json, or codes such as "#e0b040".
	using Colors = std::map<std::string, std::string, std::less<>>;

	Drawing() = default;
	// Mistakes in the shapes are logged.
	explicit Drawing(const Value& shapes, const Colors& own = {});

	// Adds another drawing above this one, placed like a node.
	void add(const Drawing& other, const Transform& place = {});

	// The part of the area that is not empty, in whole points. Areas are given like those of nodes, with y upwards.
	Rect bounds(Rect area) const;
	// Painted in every size up to the finest, in pixels. Larger pictures are stretched, which is faster.
	std::shared_ptr<const Picture> picture(Rect area, int finest = std::numeric_limits<int>::max()) const;

private:
	std::string svg;
};

// The code of a colour in drawings, and the colour with such a code or with a name from drawings/colors.json.
std::string colorCode(Color color);
Color colorNamed(std::string_view color);

// The content of a file in the folder of drawings, which is read once.
const Value& drawings(std::string_view name);

} // namespace engine
