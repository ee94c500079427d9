/*
 * Nodes that draw in their own coordinates: a picture stretched to the content size, which starts
 * as the picture's own size, or a line.
 */
#include "engine/Sprite.h"

#include "engine/Canvas.h"

namespace engine {

Sprite::Sprite(PicturePtr picture) : picture(std::move(picture))
{
	setAnchor({0.5, 0.5});
	// The parameter has been moved from, so the member is read.
	setContentSize(this->picture->size());
}

void Sprite::draw(Canvas& canvas) const
{
	canvas.draw(*picture, {0, 0, contentSize().width, contentSize().height}, color);
}

std::shared_ptr<Sprite> spriteFrom(std::string_view name)
{
	PicturePtr picture = pictures().find(name);
	return picture ? make<Sprite>(std::move(picture)) : nullptr;
}

Line::Line(Point from, Point to, Color lineColor, double width) : from(from), to(to), width(width)
{
	color = lineColor;
}

void Line::draw(Canvas& canvas) const
{
	canvas.line(from, to, color, width);
}

} // namespace engine
