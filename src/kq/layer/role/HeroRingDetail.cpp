/*
 * Shows the card of one transformation ring with a single button that either puts it on or takes
 * it off. The caller decides which by telling whether the ring is in the bag, and that choice sets
 * both the label and the request. Pressing the button sends the request and closes the card at
 * once, without waiting for the answer.
 */
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroRingDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/layer/AskFor.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// A transformation ring: puts on the one in the bag, or takes off the one that the lord wears.
class HeroRingDetail : public PopUp {
public:
	HeroRingDetail(bool isInBag, const Found<HeroRingDM>& ring);
};

// The ring and its hero are read right away, so neither may be null.
HeroRingDetail::HeroRingDetail(bool isInBag, const Found<HeroRingDM>& ring)
    : PopUp("ItemDetail", "Panel_ItemDetail", "T_Btn_Cancel", {ClickSound::Close, "ItemDetail+T_Btn_Cancel"})
{
	const ItemVO item({.em_properties = EMProperties::HERO_RING, .id = ring->id});
	showItem(control("Panel_Icon"), item, {.isShowNum = false, .canclick = false});
	control("T_Item_Name").setText(item.name);
	control("T_Item_Name").setTextColor(Utils::getColorByquality(item.quality));
	control("T_ValueItemAmount").setText("1");
	control("T_KeyHold").setVisible(false);
	control("T_TextItemDescription").setText(LocaleGlobal::HERO_RING_DISC(ring->heroDM->name));
	control("T_Btn_Use").setText(isInBag ? LocaleGlobal::PUTON : LocaleGlobal::TAKEOFF);
	onRelease("T_Btn_Use", [this, isInBag, slot = ring->packIndex] {
		// The slot, noted when the card opened, matters only for putting on. Taking off needs no
		// argument.
		InteractEquip& family = InteractEquip::getInstance();
		// The answer may come after the dialog has closed.
		askFor(*parent(), isInBag ? family.changeHeroRing(slot) : family.takeOffHeroRing(), {});
		Close();
	});
}

Found<HeroRingDM> exampleRing()
{
	constexpr int guanyu = 101;
	return std::make_shared<HeroRingDM>(PubModel::getInstance().getHero(guanyu), EMProperties::HERO_RING, 1, guanyu);
}

// The function is passed instead of a finished ring, so the hero need not be looked up in this
// declaration.
const ScreenEntry<HeroRingDetail, bool, Found<HeroRingDM>> entry("HeroRingDetail", true, exampleRing);

} // namespace
