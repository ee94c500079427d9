#include "host/ZKCreatureDisplayAPI.h"

#include "host/Looks.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"

#include <cmath>
#include <numbers>

namespace {

constexpr engine::Size figure{80, 160};
constexpr int breathing = engine::Node::ownTag - 1;

engine::Color tinted(engine::Color color, engine::Color tint)
{
	return {color.red * tint.red / 255, color.green * tint.green / 255, color.blue * tint.blue / 255};
}

} // namespace

CreatureFigure::CreatureFigure(std::string_view skeleton) : skeleton(skeleton)
{
	setContentSize(figure);
	setAnchor({0.5, 0});
	run(engine::everyFrame([this](double elapsed) { passed = std::fmod(passed + elapsed, 2); }), breathing);
}

void CreatureFigure::draw(engine::Canvas& canvas) const
{
	const double breath = 2 * std::sin(std::numbers::pi * passed);
	const engine::Color robe = tinted(colorOf(skeleton), color);
	const engine::Color skin = tinted({236, 204, 172}, color);
	const engine::Color hair = tinted({44, 36, 34}, color);
	canvas.fill({18, 0, 16, 40}, hair);
	canvas.fill({46, 0, 16, 40}, hair);
	canvas.fill({10, 30, 60, 72 + breath}, robe);
	canvas.fill({24, 102 + breath, 32, 36}, skin);
	canvas.fill({22, 130 + breath, 36, 16}, hair);
	canvas.fill({34, 146 + breath, 12, 10}, hair);
}

std::shared_ptr<CreatureFigure> ZKCreatureDisplayAPI::createWithName(std::string_view skeleton)
{
	return engine::make<CreatureFigure>(skeleton);
}
