#pragma once

#include <cstdint>
#include <optional>

namespace engine {

// A point in time in the device's time zone.
struct Calendar {
	int year = 1970;
	int month = 1;
	int day = 1;
	int hour = 0;
	int minute = 0;
	int second = 0;
	int weekday = 0; // 0 is Sunday
};

// The time in seconds since 1970. The device's clock is read only once, at the start, so that this time doesn't jump if
// somebody sets the device's clock later.
class Clock {
public:
	Clock();

	std::int64_t now() const { return static_cast<std::int64_t>(time()); }
	// Only meant for time differences.
	double milliseconds() const { return time() * 1000; }

	Calendar calendar(std::int64_t seconds) const;
	// Uses the fields from year to second; values beyond their range carry over.
	std::int64_t seconds(const Calendar& calendar) const;

	// For tests. A time zone is given in seconds east of Greenwich; without one the device's own is used.
	void set(double seconds) { moved = seconds; }
	void setZone(std::optional<int> eastOfGreenwich) { zone = eastOfGreenwich; }
	void advance(double seconds) { moved += seconds; }

private:
	double time() const;

	// Simulated time.
	double moved = 0;
	// When the device was switched on.
	double switchedOn;
	std::optional<int> zone;
};

Clock& deviceClock();

} // namespace engine
