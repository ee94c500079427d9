/*
 * Takes the server's time as the device clock plus TimeManager's offset, and writes dates and
 * durations as text. Durations are split with the fixed lengths below, while dates go through the
 * device clock's calendar. Longer date formats are built from shorter ones, so a change to one
 * shows in the other.
 */
#include "kq/util/Time.h"

#include "kq/model/TimeManager.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Clock.h"

#include <algorithm>

using engine::Calendar;
using engine::deviceClock;

namespace {

constexpr std::int64_t minute = 60;
constexpr std::int64_t hour = 60 * minute;
constexpr std::int64_t day = 24 * hour;
// A month is a flat 30 days here, used for elapsed time and not for dates.
constexpr std::int64_t month = 30 * day;

std::string text(std::int64_t number, std::size_t digits = 1)
{
	const std::string written = std::to_string(number);
	// min keeps the unsigned difference from wrapping when the number is longer than digits: 7
	// with two digits gives "07", 2015 stays "2015".
	return std::string(digits - std::min(digits, written.size()), '0') + written;
}

} // namespace

int Utils::monthAt(std::int64_t time)
{
	return deviceClock().calendar(time).month;
}

std::int64_t Utils::getServerTime()
{
	return deviceClock().now() + TimeManager::getInstance().timeOffset;
}

std::int64_t Utils::getLeftTime(std::int64_t end)
{
	return std::max<std::int64_t>(0, end - getServerTime());
}

std::string Utils::getLsatLoginTime(std::int64_t time)
{
	constexpr std::int64_t longAgo = 15;
	// A time slightly ahead of the server's clock counts as just now, not as a negative span.
	const std::int64_t elapsed = std::max<std::int64_t>(0, getServerTime() - time);
	const auto ago = [](std::int64_t count, const char* unit) { return text(count) + unit + LocaleGlobal::before; };
	if (const std::int64_t months = elapsed / month; months >= 1 && months <= 12) {
		return ago(months, LocaleGlobal::month);
	}
	if (elapsed >= day) {
		// Days stop at 15, so 20 days ago also reads as 15.
		return ago(std::min(elapsed / day, longAgo), LocaleGlobal::day);
	}
	if (elapsed >= hour) {
		return ago(elapsed / hour, LocaleGlobal::hour2);
	}
	return ago(std::max<std::int64_t>(1, elapsed / minute), LocaleGlobal::min2);
}

Utils::DaysHoursMinutes Utils::formatTimeDHM(std::int64_t duration)
{
	// 93,784 seconds give 1 day, 2 hours and 3 minutes; the last 4 seconds are dropped.
	return {duration / day, duration % day / hour, duration % hour / minute};
}

std::string Utils::formatLeftTime(std::int64_t duration)
{
	// These names hide the lengths above: here they are counts, not seconds.
	const auto [day, hour, min] = formatTimeDHM(duration);
	// Only the largest unit that isn't 0 is shown, and less than a minute still reads as 1.
	return day > 0    ? LocaleGlobal::left_day(day)
	       : hour > 0 ? LocaleGlobal::left_hour(hour)
	                  : LocaleGlobal::left_min(std::max<std::int64_t>(1, min));
}

Utils::ClockTexts Utils::formatTime(std::int64_t duration)
{
	return {text(duration / hour, 2), text(duration % hour / minute, 2), text(duration % minute, 2)};
}

std::string Utils::countdown(std::int64_t duration)
{
	const ClockTexts clock = formatTime(duration);
	// The hours are computed again because clock.hour is padded to two digits.
	return std::to_string(duration / hour) + ":" + clock.min + ":" + clock.sec;
}

std::string Utils::formatTimeYMDH(std::int64_t time)
{
	const Calendar date = deviceClock().calendar(time);
	return text(date.year) + LocaleGlobal::year + text(date.month) + LocaleGlobal::month + text(date.day) +
	       LocaleGlobal::day + text(date.hour) + LocaleGlobal::hour;
}

std::string Utils::formatTimeYMDHM(std::int64_t time)
{
	return formatTimeYMDH(time) + text(deviceClock().calendar(time).minute) + LocaleGlobal::min;
}

std::string Utils::formatMonthAndDay(std::int64_t time)
{
	return formatMonthAndDay2(time) + text(deviceClock().calendar(time).hour, 2) + LocaleGlobal::hour;
}

std::string Utils::formatMonthAndDay2(std::int64_t time)
{
	const Calendar date = deviceClock().calendar(time);
	return text(date.month, 2) + LocaleGlobal::month + text(date.day, 2) + LocaleGlobal::day;
}

std::string Utils::formatYearAndMonthAndDay(std::int64_t time)
{
	return text(deviceClock().calendar(time).year) + LocaleGlobal::year + formatMonthAndDay2(time);
}

std::string Utils::formatSimpleYearAndMonthAndDay(std::int64_t time)
{
	const Calendar date = deviceClock().calendar(time);
	return text(date.year) + "/" + text(date.month, 2) + "/" + text(date.day, 2);
}
