#pragma once

#include <optional>

class PubModel;

namespace Utils {

// The lowest VIP level that doubles the sign-in reward of this day of the month. None if no level does.
std::optional<int> vipDoublingSignIn(int day, const PubModel& design);

} // namespace Utils
