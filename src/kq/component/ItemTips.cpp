/*
 * Opens the tips window, the same one whatever the item.
 */
#include "kq/component/ItemTips.h"

#include "kq/component/Windows.h"

void showItemTips(const ItemVO&, int)
{
	openWindow("ItemTips");
}
