#pragma once

namespace practice {

class Player;

// Gives the player what he has bought with real money, by the product's number in the list of products. Returns whether
// there is such a product.
bool credit(Player& player, int sequence);

} // namespace practice
