#include "host/CityCamera.h"

#include "engine/Director.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double horizon = 300;

// Scrolls by whole pixels, so that things that stand still don't tremble against each other.
double snapped(double distance)
{
	const engine::Size window = engine::director().windowSize();
	const double pixels = engine::director().frameSize().value_or(window).height / window.height;
	return std::round(distance * pixels) / pixels;
}

} // namespace

void CityCamera::approach(engine::Point place)
{
	talk = place;
	isNear = true;
}

void CityCamera::advance(engine::Point lord, double elapsed)
{
	constexpr double haste = 5;
	constexpr double approachTime = 0.4;
	seen = seen + (lord - seen) * std::min(1.0, haste * elapsed);
	way = std::clamp(way + (isNear ? elapsed : -elapsed) / approachTime, 0.0, 1.0);
}

// Never shows what lies beyond the ends of the street.
void CityCamera::show(engine::Node& street, engine::Node& hills, engine::Size window) const
{
	constexpr double magnified = 1.35;
	constexpr double feet = 218; // of those who talk, above the box with their words
	const double share = way * way * (3 - 2 * way);
	// A window that is larger than the pictures magnifies them.
	const double wide = std::max(1.0, window.width / street.contentSize().width);
	const double scale = wide * (1 + (magnified - 1) * share);
	const engine::Size sky = hills.contentSize();
	const double far = std::max({1.0, window.width / sky.width, (window.height - horizon) / sky.height});
	const double middle = seen.x + (talk.x - seen.x) * share;
	const double room = std::min(window.width - street.contentSize().width * scale, -1.0);
	const double left = std::clamp(window.width / 2 - middle * scale, room, 0.0);
	const double down = std::min(0.0, share * (feet - talk.y * scale));
	street.setScale(scale);
	street.setPosition({snapped(left), snapped(down)});
	hills.setScale(far);
	hills.setPosition({snapped(left / room * (window.width - sky.width * far)), horizon});
}
