#include "engine/Sprite.h"

#include "engine/Canvas.h"

namespace engine {

Sprite::Sprite(PicturePtr picture) : picture(std::move(picture))
{
	setAnchor({0.5, 0.5});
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

void ProgressSprite::draw(Canvas& canvas) const
{
	const double done = std::clamp(percent / 100, 0.0, 1.0);
	const auto side = [done](double rate) { return 1 - rate * (1 - done); };
	const double width = side(changeRate.x);
	const double height = side(changeRate.y);
	const double x = midpoint.x * (1 - width);
	const double y = midpoint.y * (1 - height);
	const Size size = contentSize();
	canvas.draw(*picture, {x * size.width, y * size.height, width * size.width, height * size.height}, color,
	            {x, 1 - y - height, width, height});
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
