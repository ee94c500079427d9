/*
 * Plays effects of the user interface. A callback in each frame moves two clocks on, one for the
 * whole life of the effect and one for the current round, and drawing passes both to the look. The
 * factory chooses a subclass for one effect name.
 */
#include "host/ZKUIDisplayAPI.h"

#include "host/MoneyTree.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Events.h"

#include <cmath>

namespace {

constexpr int playing = engine::Node::ownTag - 1;

} // namespace

UIEffect::UIEffect(std::string_view effect, std::string_view action, bool loops, std::string_view endEvent)
    : effect(effect), action(action), look(effect, action), loops(loops), endEvent(endEvent)
{
	setContentSize({look.size(), look.size()});
	setAnchor({0.5, 0.5});
	run(engine::everyFrame([this](double elapsed) { advance(elapsed); }), playing);
}

void UIEffect::advance(double elapsed)
{
	if (ended) {
		return;
	}
	seconds += elapsed;
	round += elapsed;
	if (round < 1) {
		return;
	}
	ended = !loops;
	// At 0.9, a frame of 0.2 begins the next round at 0.1. A long frame of 2.5 would pass several
	// rounds but still raises the end event once.
	round = loops ? std::fmod(round, 1) : 1;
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
	look.draw(canvas, {contentSize().width / 2, contentSize().height / 2}, {seconds, round, loops}, color);
}

std::shared_ptr<UIEffect> ZKUIDisplayAPI::createWithName(std::string_view effect, std::string_view action, bool loops,
                                                         std::string_view endEvent)
{
	if (effect == "ui_yaoqianshu") {
		return engine::make<MoneyTree>(effect, action, loops, endEvent);
	}
	return engine::make<UIEffect>(effect, action, loops, endEvent);
}
