/*
 * Builds a card with the name, level, main property and gems of one piece of equipment. The
 * constructor works everything out once, with showGem for each hole and offerToWear for the button
 * that puts the piece on; nothing redraws the card later. The leave function decides whether the
 * two buttons to the smithy are visible. They end in openSmithy, which opens the smithy at a tab
 * and closes both the screen below and the card.
 */
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/EquipSlot.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/equip/EquipPage.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Icons.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubQuality.h"

#include "engine/Text.h"

#include <algorithm>

namespace {

// The card of a piece of equipment that a lord wears, or that the player can put on.
class EquipDetail : public PopUp {
public:
	// The level of the lord who wears it; 0 if that is the player. With a function that closes the screen below, the
	// card has buttons that lead to the smithy.
	EquipDetail(const EquipPtr& equip, int ownerLevel, std::function<void()> leave);

private:
	void showGem(int hole);
	void offerToWear();
	void openSmithy(int tab, int em_function);

	// Shared with the owner of the piece; offerToWear compares the pointer itself to find out
	// whether the piece lies in the player's bag.
	const EquipPtr equip;
	const std::function<void()> leave;
};

EquipDetail::EquipDetail(const EquipPtr& equip, int ownerLevel, std::function<void()> leave)
    : PopUp("EquipDetail", "Panel_EquipDetail_R", "T_Btn_Cancel", {ClickSound::Close, "EquipDetail+T_Btn_Cancel"}),
      equip(equip), leave(std::move(leave))
{
	const engine::Color color = Utils::getColorByquality(equip->quality);
	const int playerLevel = InteractUser::getInstance().record().level;
	// The highest level is the lower of the wearer's level and the limit of the piece. A lord of
	// level 40 with a limit of 60 gives 40; with ownerLevel 0 the player's own level takes his
	// place.
	const int highest = std::min(ownerLevel > 0 ? ownerLevel : playerLevel, equip->getRequireStrengthLevel());
	const int requiredLevel = equip->equipDM->required_level;
	fillEquipSlot(control("T_Panel_Item"), equip);
	control("T_Equip_Name").setText(equip->name());
	control("T_Equip_Name").setTextColor(color);
	control("T_ValueStrenthen").setText(std::to_string(equip->level) + "/" + std::to_string(highest));
	control("T_ProductOrder").setText(std::to_string(equip->advace));
	control("T_Level_Limit").setText(LocaleGlobal::required_level(requiredLevel));
	// Measured against the player's level even if another lord wears the piece, so red means that
	// the player himself is below the required level.
	control("T_Level_Limit").setTextColor(requiredLevel > playerLevel ? Colors::ColorRed : Colors::ColorWhite);
	control("T_ValueProperty").setText(equip->GetPropertiesName() + "+" + engine::numberText(equip->GetValueNow()));
	control("T_ValueProperty").setTextColor(color);
	for (int hole = 1; hole <= std::ssize(equip->StoneId); ++hole) {
		showGem(hole);
	}

	offerToWear();
	// The parameter of the same name has been moved from, so only the member can tell whether a
	// function was given.
	control("T_BtnStrengthen").setVisible(this->leave != nullptr);
	control("T_BtnInlay").setVisible(this->leave != nullptr);
	onRelease("T_BtnStrengthen", {ClickSound::Button, "EquipDetail+T_BtnStrengthen"},
	          [this] { openSmithy(EquipPage::Upgrade, EMFunction::equip_strengthen); });
	onRelease("T_BtnInlay", {ClickSound::Button, "EquipDetail+T_BtnInlay"},
	          [this] { openSmithy(EquipPage::Inlay, EMFunction::equip_xiangqian); });
}

// A hole is closed, empty or filled. The text for an empty hole is the default, and is replaced
// only if the hole is open and its gem is found in the design data.
void EquipDetail::showGem(int hole)
{
	const auto gem = PubModel::getInstance().getequipStone(equip->StoneId.at(hole - 1));
	// The quality sets how many holes are open: if it allows 2, holes 1 and 2 are open and hole 3
	// shows the lock.
	const bool isOpen = hole <= PubQuality::max_gem_hole_count(equip->quality);
	engine::Widget& place = control("Panel_Inlay_" + std::to_string(hole));
	std::string text = describeEmptyHole(*equip, hole);
	if (isOpen && gem) {
		text = gem->name;
		for (const auto& property : gem->properties) {
			text += " " + property->getPropertiesDiscString();
		}
	}
	engine::control(place, "T_Panel_InlayInfo").setText(text);
	engine::control(place, "T_Panel_InlayInfo").setTextColor(isOpen && gem ? Colors::ColorWhite : Colors::ColorGrey);
	// The lock is tested first, so a closed hole shows it whatever its gem id says.
	engine::control(place, "Icon_Gems")
	    .setPicture(!isOpen ? "texture/CommonFiles/Lock.png"
	                : gem   ? Utils::getGemsTexture(equip->em_equip, gem->level)
	                        : "texture/icon/gemstone/Gemstone_0.png");
}

void EquipDetail::offerToWear()
{
	const InteractUser& player = InteractUser::getInstance();
	const auto& bag = player.getItems().equips;
	const auto inBag = bag.find(equip->packIndex);
	// The index alone proves nothing, because a piece worn by another lord can have the same index
	// as one in the bag. Only the same object counts.
	const bool isInBag = inBag != bag.end() && inBag->second == equip;
	control("T_Btn_Equip").setVisible(isInBag);
	if (!isInBag) {
		return;
	}
	Costs required;
	if (player.getUsedEquip(equip->em_equip)) {
		required.lordLevel(equip->equipDM->required_level);
	}
	// The requirements are copied into the handler, since the local variable is gone by the time
	// of the tap, and they are checked then.
	onRelease("T_Btn_Equip", [this, required] {
		if (required.cover()) {
			// Nothing here waits for the answer: the sound and the closing follow at once,
			// whatever the server replies.
			InteractEquip::getInstance().changeEquip(equip->packIndex).send();
			SoundManager::getInstance().playEffect("tishi_chuandai_01");
			Close();
		}
	});
}

void EquipDetail::openSmithy(int tab, int em_function)
{
	// A true result ends the attempt and leaves the card and the screen below open.
	if (!FunctionManager::getInstance().FunctionOpenTips(em_function)) {
		openWindow("EquipsLayer", tab, equip->em_equip);
		leave();
		// Comes last because the calls above still use the members of this card.
		removeFromParent();
	}
}

} // namespace

// The sample passes an empty function rather than null, so the buttons to the smithy are visible.
static const ScreenEntry<EquipDetail, EquipPtr, int, std::function<void()>> entry(
    "EquipDetail", [] { return InteractUser::getInstance().getUsedEquip(2); }, 0, [] {});
