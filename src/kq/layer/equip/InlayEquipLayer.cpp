/*
 * Keeps one piece of equipment and one chosen hole, and turns taps into requests that set or
 * remove a gem. UpdateDetail() has to come first, because the other methods read the piece it
 * stores. The answers to the requests just play a sound here; the new state reaches the page when
 * the changed player record makes EquipsLayer call UpdateDetail() again.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/item/EquipSlot.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/LevelGemsDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/equip/EquipPage.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/Gems.h"
#include "kq/util/Effects.h"
#include "kq/util/Icons.h"
#include "kq/vo/ItemVO.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubQuality.h"

#include <cmath>

namespace {

// Sets gems into the holes of a piece of equipment: the player chooses a hole and then the gem.
class InlayEquipLayer : public EquipPage {
public:
	InlayEquipLayer();
	void UpdateDetail(const EquipPtr& piece) override;

private:
	void choose(int hole);
	void showHole(int hole);
	void showGems();
	void embed(int gem);
	void remove();

	// Holes count from 1 and StoneId from 0, so hole 4 reads index 3. A result above zero is a
	// gem's id; otherwise the hole is empty.
	int gemIn(int hole) const { return equip->StoneId.at(hole - 1); }

	EquipPtr equip;
	int chosen = 1;
};

// The layout's controls for holes end in the numbers 1 to 4. How many of them are open depends on
// the quality of the piece.
constexpr int holes = 4;

std::string inHole(const char* control, int hole)
{
	return control + std::to_string(hole);
}

// Each class of gems fills a fifth of the bar.
double ratingOf(const LevelEquipDM& equip)
{
	const auto [value, best] = Utils::getEquipStoneFightValue(equip);
	const int reached = Utils::getEquipStoneClassByFightValue(value, best);
	// Both cases must leave before the formula: a best value of 0 would be a divisor, and the last
	// class has no next entry from which to take the end.
	if (best == 0 || reached + 1 == std::ssize(Utils::stoneClasses)) {
		return best == 0 ? 0 : 100;
	}
	const double start = Utils::stoneClasses.at(reached);
	const double end = Utils::stoneClasses.at(reached + 1);
	// Adds the finished classes to the part of the current one. If class 1 ran from 10 to 30 and
	// the value stood at 20 percent of the best, the bar would show 20 * (1 + 10 / 20) = 30.
	return std::floor(20 * (reached + (value / best * 100 - start) / (end - start)));
}

InlayEquipLayer::InlayEquipLayer()
{
	setContentSize(addLayout("EquipUI_Inlay").contentSize());
	for (int hole = 1; hole <= holes; ++hole) {
		onRelease(inHole("T_Btn_Inlay_", hole), [this, hole] { choose(hole); });
	}
	onRelease("T_Btn_Remove", [this] { remove(); });
}

void InlayEquipLayer::UpdateDetail(const EquipPtr& piece)
{
	// This compares kinds, not pieces, and must happen before equip is replaced. After a gem has
	// been set, the same kind returns and the chosen hole stays; another kind starts again at hole
	// 1.
	const bool isOther = !equip || equip->em_equip != piece->em_equip;
	equip = piece;
	for (int hole = 1; hole <= holes; ++hole) {
		showHole(hole);
	}
	showGems();
	control("expBar").setPercent(ratingOf(*equip));
	// Comes after equip has been replaced and is called even for an unchanged hole, because the
	// button for removing must follow the gem that has just been set or taken out.
	choose(isOther ? 1 : chosen);
}

void InlayEquipLayer::choose(int hole)
{
	chosen = hole;
	for (int each = 1; each <= holes; ++each) {
		engine::Widget& button = control(inHole("T_Btn_Inlay_", each));
		button.setSelected(each == chosen);
		button.setTouchEnabled(each != chosen);
	}
	control("T_Btn_Remove").setVisible(gemIn(chosen) > 0);
}

void InlayEquipLayer::showHole(int hole)
{
	// Indexed by the kind of equipment, which starts at 1, so a kind outside 1 to 5 must not come
	// here.
	constexpr const char* colors[] = {"zi", "huang", "lan", "lv", "hong"};
	// With a maximum of 2, holes 1 and 2 can be chosen, while 3 and 4 are disabled and show their
	// locks.
	const bool isOpen = hole <= PubQuality::max_gem_hole_count(equip->quality);
	control(inHole("T_Btn_Inlay_", hole)).setEnabled(isOpen);
	control(inHole("T_Lock_", hole)).setVisible(!isOpen);

	const auto gem = PubModel::getInstance().getequipStone(gemIn(hole));
	engine::Widget& stone = control(inHole("T_Stone_", hole));
	// This method runs again at each update, so what the last call put on the stone goes before
	// addEffect() adds to it anew.
	stone.removeAllChildren();
	stone.setVisible(gem != nullptr);
	if (gem) {
		stone.setPicture(Utils::getGemsTexture(equip->em_equip, gem->level));
		Utils::addEffect(stone, "ui_baoshi", colors[equip->em_equip - 1], true);
	}
	control(inHole("T_Text_Stone_", hole)).setText(gem ? gem->name : describeEmptyHole(*equip, hole));
	for (int line = 1; line <= 2; ++line) {
		// Lines count from 1. A missing gem or property gives an empty text, which also wipes out
		// that of an earlier gem.
		const auto property = gem ? gem->properties[line] : nullptr;
		control(inHole("T_Value_Property_", hole) + "_" + std::to_string(line))
		    .setText(property ? property->getPropertiesDiscString() : "");
	}
}

// Builds the list anew from the player's gems. Those that are used up or belong to another kind of
// equipment are left out, and if none remains, a text takes their place.
void InlayEquipLayer::showGems()
{
	std::vector<engine::NodePtr> icons;
	for (const auto& [id, gem] : InteractUser::getInstance().getGems()) {
		if (gem.count > 0 && gem.dm->em_equip == equip->em_equip) {
			const ItemVO item({.em_properties = EMProperties::EQUIP_GEM, .id = id, .count = gem.count});
			// The icon's own click is off because a tap embeds the gem.
			const auto icon = engine::make<ItemDrop>(item, ItemLook{.canclick = false});
			const std::string level = std::to_string(gem.dm->level);
			onRelease(*icon, {ClickSound::Button, "EquipUI_Inlay+T_Btn_" + level}, [this, gem = id] { embed(gem); });
			icons.push_back(icon);
		}
	}
	control("T_Text_NoGems").setVisible(icons.empty());
	Unit::showAll(control("T_Panel_ItemList"), icons);
}

// A filled hole is refused before any request is sent: the player has to take the old gem out
// first. The request carries the place of the piece in the pack, the hole counted from 1, and the
// gem's id.
void InlayEquipLayer::embed(int gem)
{
	if (gemIn(chosen) > 0) {
		return showCommonTip(LocaleGlobal::EQUIPSTONEFULL);
	}
	ask(InteractEquip::getInstance().embedGem(equip->packIndex, chosen, gem),
	    {.onSuccess = [](const Event&) { SoundManager::getInstance().playEffect("ui_equip_gem"); },
	     .showsSpinner = false});
}

// Needs no test for an empty hole, since choose() shows the button only while the chosen hole has
// a gem.
void InlayEquipLayer::remove()
{
	ask(InteractEquip::getInstance().removeGem(equip->packIndex, chosen),
	    {.onSuccess = [](const Event&) { SoundManager::getInstance().playEffect("ui_equip_off"); },
	     .showsSpinner = false});
}

} // namespace

std::shared_ptr<EquipPage> EquipPage::inlay()
{
	return engine::make<InlayEquipLayer>();
}
