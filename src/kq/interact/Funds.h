#pragma once

#include <cstdint>

// What players buy with real money.
namespace Utils {

// Whether the player has bought the product with this number in the list of products.
bool hasBought(int sequence);

// How long the fund of the first seven days can still be bought.
std::int64_t getFundOfferTime();
// Whether the fund of the first seven days can still be bought, or the player has bought it and not yet taken all of
// it.
bool isNeedShow7Fund();

} // namespace Utils
