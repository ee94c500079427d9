#pragma once

// What players buy with real money.
namespace Utils {

// By the product's number in the list of products.
bool hasBought(int sequence);

// Whether the fund of the first seven days can still be bought, or the player has bought it and not yet taken all of
// it.
bool isNeedShow7Fund();

} // namespace Utils
