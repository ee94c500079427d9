#pragma once

#include <cstdint>
#include <string>

// Helpers for times in whole seconds. Dates are in the device's time zone.
namespace Utils {

// The current time of the game server.
std::int64_t getServerTime();
// The time left until `end` on the server's clock, or 0 if it has passed.
std::int64_t getLeftTime(std::int64_t end);

// The month of a date, from 1 to 12.
int monthAt(std::int64_t time);

// How long ago a player was online: "3小时前".
std::string getLsatLoginTime(std::int64_t time);

struct DaysHoursMinutes {
	std::int64_t day;
	std::int64_t hour;
	std::int64_t min;
};
DaysHoursMinutes formatTimeDHM(std::int64_t duration);

// "剩余时间：3天": in whole days, hours or minutes.
std::string formatLeftTime(std::int64_t duration);

// Two digits each; hours may have more.
struct ClockTexts {
	std::string hour;
	std::string min;
	std::string sec;

	// "01:02:03"
	std::string all() const { return hour + ":" + min + ":" + sec; }
};
ClockTexts formatTime(std::int64_t duration);
// "1:02:03"
std::string countdown(std::int64_t duration);

std::string formatTimeYMDH(std::int64_t time);                 // 2015年3月7日9时
std::string formatTimeYMDHM(std::int64_t time);                // 2015年3月7日9时5分
std::string formatMonthAndDay(std::int64_t time);              // 03月07日09时
std::string formatMonthAndDay2(std::int64_t time);             // 03月07日
std::string formatYearAndMonthAndDay(std::int64_t time);       // 2015年03月07日
std::string formatSimpleYearAndMonthAndDay(std::int64_t time); // 2015/03/07

} // namespace Utils
