#include "host/ZKUIDisplayAPI.h"

#include "host/Looks.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Events.h"

#include <cmath>
#include <numbers>

namespace {

constexpr double roundLength = 1;
constexpr int playing = engine::Node::ownTag - 1;

} // namespace

UIEffect::UIEffect(std::string_view effect, std::string_view action, bool loops, std::string_view endEvent)
    : effect(effect), action(action), loops(loops), endEvent(endEvent)
{
	// Result screens scale this background to the window by its size.
	const double size = effect == "ui_jieshubeijing" ? 500 : 160;
	setContentSize({size, size});
	setAnchor({0.5, 0.5});
	color = colorOf(effect);
	run(engine::everyFrame([this](double elapsed) { advance(elapsed); }), playing);
}

void UIEffect::advance(double elapsed)
{
	if (ended) {
		return;
	}
	passed += elapsed;
	if (passed < roundLength) {
		return;
	}
	ended = !loops;
	passed = loops ? std::fmod(passed, roundLength) : roundLength;
	if (!endEvent.empty()) {
		engine::events().dispatch(endEvent);
	}
}

void UIEffect::setExpired(bool expired)
{
	if (expired) {
		ended = true;
		removeFromParent();
	}
}

void UIEffect::draw(engine::Canvas& canvas) const
{
	constexpr int sparks = 8;
	const double half = contentSize().width / 2;
	const double share = passed / roundLength;
	for (int i = 0; i < sparks; ++i) {
		const double angle = 2 * std::numbers::pi * (i + share) / sparks;
		const double distance = half * (0.55 + 0.25 * std::sin(2 * std::numbers::pi * share));
		const double size = half * (i % 2 == 0 ? 0.16 : 0.1);
		const engine::Point centre{half + distance * std::cos(angle), half + distance * std::sin(angle)};
		canvas.fill({centre.x - size / 2, centre.y - size / 2, size, size}, color, 200);
	}
}

std::shared_ptr<UIEffect> ZKUIDisplayAPI::createWithName(std::string_view effect, std::string_view action, bool loops,
                                                         std::string_view endEvent)
{
	return engine::make<UIEffect>(effect, action, loops, endEvent);
}
