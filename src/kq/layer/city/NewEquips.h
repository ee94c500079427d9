#pragma once

namespace engine {
class Node;
}

// Looks through what has come into the bag since the last call. For each piece of equipment that is better than what
// the lord wears, a card appears in this panel that puts it on with one tap.
void offerNewEquips(engine::Node& panel);
// Lets the next call offer the whole bag to a lord who has never worn a weapon. He may have closed the game while his
// first one was offered.
void offerFirstWeaponAgain();
