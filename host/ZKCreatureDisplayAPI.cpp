#include "host/ZKCreatureDisplayAPI.h"

#include "host/Looks.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"

#include <cmath>
#include <numbers>

namespace {

constexpr engine::Size figure{80, 160};
constexpr int breathing = engine::Node::ownTag - 1;

} // namespace

CreatureFigure::CreatureFigure(std::string_view skeleton) : skeleton(skeleton)
{
	setContentSize(figure);
	setAnchor({0.5, 0});
	constexpr double breathLength = 2;
	run(engine::everyFrame([this](double elapsed) { passed = std::fmod(passed + elapsed, breathLength); }), breathing);
}

void CreatureFigure::draw(engine::Canvas& canvas) const
{
	const double breath = 2 * std::sin(std::numbers::pi * passed);
	const engine::Color robe = colorOf(skeleton).through(color);
	const engine::Color skin = engine::Color{236, 204, 172}.through(color);
	const engine::Color hair = engine::Color{44, 36, 34}.through(color);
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
