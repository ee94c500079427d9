#pragma once

#include "engine/Node.h"
#include "engine/Picture.h"

#include <memory>
#include <string_view>

namespace engine {

// Shows a picture at its own size.
class Sprite : public Node {
public:
	explicit Sprite(PicturePtr picture);
	void draw(Canvas& canvas) const override;

protected:
	PicturePtr picture;
};

// Returns null if there is no such picture.
std::shared_ptr<Sprite> spriteFrom(std::string_view name);

// A straight line between two points in its own coordinates, for example to underline a text.
class Line : public Node {
public:
	Line(Point from, Point to, Color color, double width = 1);
	void draw(Canvas& canvas) const override;

private:
	Point from;
	Point to;
	double width;
};

// Its children are not drawn inside the hole, and touches pass through it: a dark cover that leaves one control
// visible.
class Cutout : public Node {
public:
	explicit Cutout(Rect hole) : gap(hole) {}

	void setHole(Rect hole) { gap = hole; }
	Rect hole() const override { return gap; }

private:
	Rect gap;
};

} // namespace engine
