#pragma once

class ItemVO;

// Opens the card of an item: what it is and does, how many the player has, and where to find more. `em_dropLocation` is
// the place where the player already is (EMDropLocation), 0 for any other.
void showItemTips(const ItemVO& item, int em_dropLocation = 0);
