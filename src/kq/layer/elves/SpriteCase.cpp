/*
 * Shows up to five chests for the items of a defeated elf and lets the player pay to open them.
 * The constructor removes places without an item and disables the chests already listed as opened.
 * A tap leads to openChest, which checks the price, asks the server and shows the gain on success.
 * Chests are numbered from 1 in the widget names, in the opened list and in the request alike.
 */
#include "kq/component/dialog/ItemsListLayer.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/elves/Elves.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Timeline.h"

#include <algorithm>
#include <string>
#include <vector>

using engine::Value;

namespace {

// The chests of an elf whom the lord has defeated, one for each item. Whichever he opens brings all of the items.
class SpriteCase : public PopUp {
public:
	SpriteCase(int elf, const Value& drops, const Value& opened);

private:
	engine::Widget& chestButton(int chest) { return control("T_Btn_Chest_" + std::to_string(chest)); }
	void openChest(int chest);

	void dtor() override { engine::timelines().release(layout); }

	static constexpr const char* layout = "EnchantressUI_Luck_Draw";
	const int elf;
	const std::vector<ItemVO> drops;
};

SpriteCase::SpriteCase(int elf, const Value& drops, const Value& opened)
    : PopUp(layout, "Panel_Luck_Draw", "T_Btn_Back"), elf(elf), drops(Rewards::decode(drops))
{
	constexpr int places = 5;
	for (int chest = 1; chest <= places; ++chest) {
		// With two items, chests 1 and 2 stay and places 3 to 5 are removed. The parameter hides
		// the member of the same name, so this-> is needed to count the decoded items.
		if (chest > std::ssize(this->drops)) {
			control("Panel_Chest_" + std::to_string(chest)).removeFromParent();
			continue;
		}
		const bool isOpened = std::ranges::count(opened.items(), Value(chest)) > 0;
		onRelease(chestButton(chest), [this, chest] { openChest(chest); });
		chestButton(chest).setTouchEnabled(!isOpened);
		chestButton(chest).setBright(!isOpened);
	}
	control("T_Text_Cost").setText(std::to_string(PubDesignGlobal::ELF_OPEN_CHEST_MONEY));
	showItems(control("T_Panel_Items"), this->drops);
}

// A chest takes one tap only, whatever comes of it.
void SpriteCase::openChest(int chest)
{
	// Disabled before the price check and the request, so that a second tap can't ask for the same
	// chest again while the first answer is due.
	chestButton(chest).setTouchEnabled(false);
	if (!Costs().money(PubDesignGlobal::ELF_OPEN_CHEST_MONEY).cover()) {
		return;
	}
	const auto show = [this, chest](const Event&) {
		// The chest goes dark only on success; after a refusal it stays bright, though it takes no
		// more taps.
		chestButton(chest).setBright(false);
		engine::timelines().play(layout, "AnimationChest_" + std::to_string(chest));
		showGained(drops);
	};
	ask(InteractActivity::getInstance().openActivityElfBossBoxReward(elf, chest),
	    {.onSuccess = show, .changes = &User::money});
}

// The sample list of opened chests holds 2, so the second chest starts out dark if the elf has at
// least two items.
const ScreenEntry<SpriteCase, int, Value, Value> entry(
    "SpriteCase", 1, [] { return exampleElf()["drops"]; }, [] { return Value::list({2}); });

} // namespace
