#include "engine/Clock.h"

#include "engine/Engine.h"
#include "engine/Single.h"

#include <chrono>
#include <ctime>

namespace engine {

namespace {

double deviceTime()
{
	return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

// Seconds since the device was switched on, including those that it slept.
double upTime()
{
	timespec passed{};
	clock_gettime(CLOCK_BOOTTIME, &passed);
	return std::chrono::duration<double>(std::chrono::seconds(passed.tv_sec) + std::chrono::nanoseconds(passed.tv_nsec))
	    .count();
}

} // namespace

// Simulated time always begins at 10:00 on Friday, 15 March 2024, in the time zone UTC+8, so that a test sees the same
// days and hours whenever and wherever it runs.
Clock::Clock() : switchedOn(deviceTime() - upTime())
{
	if (!Engine::current()->settings.realTime) {
		constexpr int hour = 60 * 60;
		zone = 8 * hour;
		moved = static_cast<double>(seconds({.year = 2024, .month = 3, .day = 15, .hour = 10}));
	}
}

double Clock::time() const
{
	return Engine::current()->settings.realTime ? switchedOn + upTime() : moved;
}

Calendar Clock::calendar(std::int64_t seconds) const
{
	const std::time_t moment = seconds + zone.value_or(0);
	std::tm fields{};
	zone ? gmtime_r(&moment, &fields) : localtime_r(&moment, &fields);
	return {fields.tm_year + 1900, fields.tm_mon + 1, fields.tm_mday, fields.tm_hour,
	        fields.tm_min,         fields.tm_sec,     fields.tm_wday};
}

std::int64_t Clock::seconds(const Calendar& calendar) const
{
	std::tm fields{};
	fields.tm_year = calendar.year - 1900;
	fields.tm_mon = calendar.month - 1;
	fields.tm_mday = calendar.day;
	fields.tm_hour = calendar.hour;
	fields.tm_min = calendar.minute;
	fields.tm_sec = calendar.second;
	fields.tm_isdst = -1;
	return zone ? timegm(&fields) - *zone : mktime(&fields);
}

Clock& deviceClock()
{
	return single<Clock>();
}

} // namespace engine
