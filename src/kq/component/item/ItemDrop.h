#pragma once

#include "kq/vo/ItemVO.h"

#include "engine/Controls.h"

#include <vector>

// How an icon shows its item.
struct ItemLook {
	// The amount of items that are counted.
	bool isShowNum = true;
	bool isShowLevel = false;
	// A tap opens the tips of the item. Otherwise, touches go to the control below the icon.
	bool canclick = true;
	// Where the player is (EMDropLocation), so that the tips don't lead there.
	int em_dropLocation = 0;
};

// The icon of any item: a picture in the frame of its quality, with its amount or its level.
//
//	showItem(control("Panel_IconItem"), item);
//	showItems(control("T_ItemContainer"), Rewards::decode(pack->drops));
class ItemDrop : public engine::Panel {
public:
	explicit ItemDrop(const ItemVO& item, const ItemLook& look = {});
};

// What a tap on the icon opens: the tips of the item, or the card of a treasure.
void openTips(const ItemVO& item, int em_dropLocation = 0);

// Shows an icon alone in a panel, as large as fits.
ItemDrop& showItem(engine::Widget& panel, const ItemVO& item, const ItemLook& look = {});
// Shows icons side by side in a panel or a list, as Unit::showAll does.
void showItems(engine::Widget& container, const std::vector<ItemVO>& items, const ItemLook& look = {});
