#pragma once

#include "engine/Node.h"
#include "engine/Picture.h"

#include <memory>
#include <string_view>

namespace engine {

// A picture as large as it is.
class Sprite : public Node {
public:
	explicit Sprite(PicturePtr picture);
	void draw(Canvas& canvas) const override;

protected:
	PicturePtr picture;
};

// None when there is no such picture.
std::shared_ptr<Sprite> spriteFrom(std::string_view name);

// A picture that shows as much of itself as something has progressed.
class ProgressSprite : public Sprite {
public:
	using Sprite::Sprite;

	double percent = 0;
	// Where it grows from, and along which sides, each from 0 to 1.
	Point midpoint{0, 0};
	Point changeRate{1, 0};

	void draw(Canvas& canvas) const override;
};

// From one point to another, in its parent's coordinates: what underlines a text.
class Line : public Node {
public:
	Line(Point from, Point to, Color color, double width = 1);
	void draw(Canvas& canvas) const override;

private:
	Point from;
	Point to;
	double width;
};

// Children show everywhere but in the hole: a dark cover that leaves one control in the light.
class Cutout : public Node {
public:
	explicit Cutout(Rect hole) : gap(hole) {}

	void setHole(Rect hole) { gap = hole; }
	Rect hole() const override { return gap; }

private:
	Rect gap;
};

} // namespace engine
