/*
 * Calculates with calendar dates instead of adding seconds, so the hour stays the same when a day
 * is shorter or longer. The day may run past the end of the month, such as 32, and the clock has
 * to carry it over.
 */
#include "kq/rules/GameDay.h"

#include "engine/Clock.h"

using engine::Calendar;
using engine::deviceClock;

std::int64_t Utils::daysLater(std::int64_t time, int days)
{
	Calendar date = deviceClock().calendar(time);
	date.day += days;
	return deviceClock().seconds(date);
}

std::int64_t Utils::getGameNextDayTime(std::int64_t time)
{
	constexpr int dayBegins = 5;
	const Calendar now = deviceClock().calendar(time);
	// At 4:59 the next game day begins the same morning, at 5:00 sharp only on the following one.
	return deviceClock().seconds(
	    {.year = now.year, .month = now.month, .day = now.hour < dayBegins ? now.day : now.day + 1, .hour = dayBegins});
}
