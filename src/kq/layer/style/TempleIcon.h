#pragma once

#include "engine/Node.h"

class ItemVO;

// The icon of an item in the hero temple. A tap on a hero opens his details, where his cards can be melted. Other items
// show their usual tips.
engine::NodePtr templeIcon(const ItemVO& item);
// A hero with the number of his cards that the player holds. He is grey if the player has never held one.
engine::NodePtr heroCard(int heroId);
// Opens what a tap on the icon opens.
void openTempleItem(const ItemVO& item);
