/*
 * Fills a popup with an icon for each item gained and opens it as a window.
 */
#include "kq/component/dialog/ItemsListLayer.h"

#include "kq/component/frame/Windows.h"
#include "kq/component/item/BigItemDrop.h"
#include "kq/layer/PopUp.h"

namespace {

class ItemsListLayer : public PopUp {
public:
	explicit ItemsListLayer(const std::vector<ItemVO>& items);
};

} // namespace

ItemsListLayer::ItemsListLayer(const std::vector<ItemVO>& items)
    : PopUp("TipsUi_Acquire", "Panel_TextBox", "T_Btn_Commit", {ClickSound::Close, "TipsUi_Acquire+T_Btn_Commit"})
{
	for (const ItemVO& item : items) {
		// Items with a count of zero or less are left out; if none remains, the popup still opens,
		// with an empty list.
		if (item.count > 0) {
			control("T_ItemList").addChild(BigItemDrop::create(item));
		}
	}
}

void showGained(const std::vector<ItemVO>& items)
{
	windows::open(engine::make<ItemsListLayer>(items));
}
