#pragma once

#include <cstdint>
#include <optional>

namespace engine {

// A moment as the device's calendar shows it.
struct Calendar {
	int year = 1970;
	int month = 1;
	int day = 1;
	int hour = 0;
	int minute = 0;
	int second = 0;
	int weekday = 0; // from Sunday, 0
	int yearDay = 1;
	bool daylightSaving = false;
};

// The device's clock, in seconds since 1970.
class Clock {
public:
	Clock();

	std::int64_t now() const { return static_cast<std::int64_t>(time()); }
	// For differences only.
	double milliseconds() const { return time() * 1000; }

	Calendar calendar(std::int64_t seconds) const;
	// Only the fields from year to second count; those beyond their range carry over.
	std::int64_t seconds(const Calendar& calendar) const;

	// For tests. A zone counts seconds east of Greenwich; none is the device's own.
	void set(double seconds) { moved = seconds; }
	void setZone(std::optional<int> eastOfGreenwich) { zone = eastOfGreenwich; }
	void advance(double seconds) { moved += seconds; }

private:
	double time() const;

	double moved;
	std::optional<int> zone;
};

Clock& deviceClock();

} // namespace engine
