/*
 * Plays the movements of a puppet: play chooses one, a frame action adds up the time, and draw
 * takes the pose for that time.
 */
#include "host/ZKCreatureDisplayAPI.h"

#include "host/Puppet.h"

#include "engine/Actions.h"

#include <utility>

namespace {

constexpr int living = engine::Node::ownTag - 1;

constexpr double flashLength = 0.1;
constexpr engine::Color white{460, 460, 460};

} // namespace

CreatureFigure::CreatureFigure(std::string_view skeleton)
{
	setAnchor({0.5, 0});
	setSkeleton(skeleton);
	run(engine::everyFrame([this](double elapsed) { advance(elapsed); }), living);
}

void CreatureFigure::setSkeleton(std::string_view name)
{
	who = name;
	setContentSize(puppet(who).size());
}

void CreatureFigure::play(std::string_view name, std::function<void()> call)
{
	const std::vector<std::string>& strikes = puppet(who).strikes();
	const auto number = name.find_first_of("123456789");
	// Only the first digit counts: "skill_2_5" takes strikes[1], and with three strikes "attack4"
	// takes strikes[3 % 3], the first again.
	movement = number == name.npos ? name : strikes[(name[number] - '1') % strikes.size()];
	passed = 0;
	ended = std::move(call);
	if (name == "hit") {
		flash();
	}
}

void CreatureFigure::advance(double elapsed)
{
	const Movement& current = ::movement(movement);
	passed += elapsed;
	shining += elapsed;
	// A repeated movement never gets past this line, so its callback waits until the next play
	// replaces it uncalled.
	if (current.end == Movement::End::Repeat || passed < current.length) {
		return;
	}
	if (current.end == Movement::End::Stand) {
		movement = "stand";
		passed = 0;
	}
	// The callback may remove the figure or play something else.
	if (const auto call = std::exchange(ended, nullptr)) {
		// Nothing of the figure is used after this call, because it may be gone.
		call();
	}
}

void CreatureFigure::draw(engine::Canvas& canvas) const
{
	const auto place = engine::Transform::of({contentSize().width / 2, 0}, 0, looksLeft ? -1 : 1, 1);
	// shining starts at 1, beyond the 0.1 of a flash, so a new figure appears in its own colour.
	puppet(who).draw(canvas, place, ::movement(movement).at(passed), shining < flashLength ? white : color);
}

std::shared_ptr<CreatureFigure> ZKCreatureDisplayAPI::createWithName(std::string_view skeleton)
{
	return engine::make<CreatureFigure>(skeleton);
}

void ZKCreatureDisplayAPI::prepare(std::string_view skeleton)
{
	puppet(skeleton).prepare();
}
