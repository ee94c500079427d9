#pragma once

#include <cstdint>

// A game day begins at five in the morning, in the device's time zone. Then daily limits and offers start anew. Times
// are in whole seconds.
namespace Utils {

// The same time of the day, so many days later. Days on which summer time begins or ends don't have 24 hours.
std::int64_t daysLater(std::int64_t time, int days);
// The start of the next game day.
std::int64_t getGameNextDayTime(std::int64_t time);

} // namespace Utils
