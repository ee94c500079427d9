/*
 * Moves a figure through the city and shows its title, sign and shadow. walkTo sets a goal and a
 * callback, and each call of advance then brings the feet nearer until the goal is reached. The
 * sign is rebuilt only when its name or the speaking state changes.
 */
#include "host/Walker.h"

#include "host/Scenery.h"
#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Sprite.h"

#include <cmath>
#include <utility>

using engine::Point;

namespace {

constexpr double scale = 0.8;
constexpr double titleSize = 18;
constexpr int signTag = 1;

} // namespace

// The pace is kept as a reference, so it must live as long as the walker, as strolling and
// hurrying do.
Walker::Walker(std::string_view skeleton, const Pace& pace)
    : pace(pace), figure(ZKCreatureDisplayAPI::createWithName(skeleton))
{
	setContentSize({figure->contentSize().width * scale, figure->contentSize().height * scale});
	setAnchor({0.5, 0});
	figure->setScale(scale);
	figure->setPosition({contentSize().width / 2, 0});
	addChild(figure);
}

void Walker::setSkeleton(std::string_view skeleton)
{
	figure->setSkeleton(skeleton);
}

void Walker::setTitle(std::string_view title, engine::Color titleColor)
{
	const auto label = engine::make<engine::Text>(title, titleSize, titleColor);
	label->setOutline();
	label->setPosition({contentSize().width / 2, contentSize().height + titleSize / 2});
	addChild(label);
}

void Walker::setSign(std::string_view newSign)
{
	if (sign != newSign) {
		sign = newSign;
		showSign();
	}
}

void Walker::setSpeaking(bool on)
{
	if (std::exchange(speaks, on) != on) {
		showSign();
	}
}

void Walker::showSign()
{
	constexpr double side = 54;
	constexpr Point rise{0, 7};
	if (engine::Node* const old = childByTag(signTag)) {
		old->removeFromParent();
	}
	const std::string shown = speaks ? "chat/white" : sign;
	if (const auto picture = shown.empty() ? nullptr : engine::spriteFrom("signs/" + shown)) {
		picture->setScale(side / picture->contentSize().width);
		// The title takes the 18 points above the figure, so the sign's middle is 18 + 27 = 45
		// points above it.
		picture->setPosition({contentSize().width / 2, contentSize().height + titleSize + side / 2});
		picture->run(engine::forever(engine::sequence(engine::moveBy(0.5, rise), engine::moveBy(0.5, rise * -1))));
		addChild(picture, 0, signTag);
	}
}

bool Walker::contains(Point place) const
{
	const auto [x, y, width, height] = boundingBox();
	return engine::Rect{x, y, width, height + 2 * titleSize}.contains(place);
}

void Walker::setHeight(double height)
{
	figure->setPosition({figure->position().x, height});
}

void Walker::lookAt(Point place)
{
	if (place.x != position().x) {
		isTurned = place.x < position().x;
		figure->lookLeft(isTurned);
	}
}

void Walker::walkTo(Point place, std::function<void()> call)
{
	goal = place;
	arrived = std::move(call);
	lookAt(goal);
	setWalking(true);
}

void Walker::setWalking(bool on)
{
	// Only a real change plays a movement, so a new goal on the way does not restart the steps.
	if (std::exchange(walks, on) != on) {
		figure->play(on ? pace.movement : "stand");
	}
}

void Walker::advance(double elapsed)
{
	if (!walks) {
		return;
	}
	const Point way = goal - position();
	const double distance = std::hypot(way.x, way.y);
	const double step = pace.speed * elapsed;
	// At 270 points per second, a frame of 1/60 s covers 4.5 points: a goal 3 points away is
	// reached exactly, not passed. A distance of 0 also counts as arrival, which avoids the
	// division.
	const bool isThere = distance <= step;
	setPosition(isThere ? goal : position() + way * (step / distance));
	setZ(depthAt(position()));
	if (isThere) {
		setWalking(false);
		// The callback is taken out first, so that it can call walkTo with a callback of its own.
		if (const auto call = std::exchange(arrived, nullptr)) {
			call();
		}
	}
}

void Walker::draw(engine::Canvas& canvas) const
{
	constexpr engine::Size shadow{54, 12};
	const double middle = contentSize().width / 2;
	canvas.fill({middle - shadow.width / 2, -shadow.height / 2, shadow.width, shadow.height}, {40, 30, 30}, 70,
	            shadow.height / 2);
}
