#pragma once

// What players buy with real money, by its number in the list of products (`sequence`). All others are packs of
// yuanbao.
namespace products {

inline constexpr int superFund = 1;
inline constexpr int monthCard = 2;
inline constexpr int sevenDaysFund = 100;

} // namespace products
