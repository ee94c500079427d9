#pragma once

// The free meals, which an activity serves at noon and in the evening.
namespace Utils {

struct Meal {
	// The hours of the server's clock from which and until which it is served.
	int begin;
	int end;
	// Whether the player has had it today, as a field of the DailyLifeActivityDataVO.
	const char* eaten;
};
inline constexpr Meal meals[] = {{12, 14, "isEatMidnoon"}, {16, 20, "isEatEvening"}};

// The meal that is served at this hour; null between the meals.
const Meal* getMealAt(int hour);

} // namespace Utils
