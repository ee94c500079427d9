/*
 * Shows one piece of equipment with the price of its next step, and sends the request for that
 * step. UpdateDetail() chooses between two states: below the highest level the piece can be
 * strengthened, and at the highest level it can be exchanged for a better one. It also sets the
 * costs, which the buttons test later, so the price shown is the price tested. After an exchange,
 * a window compares the old piece with the new one.
 */
#include "kq/component/frame/Windows.h"
#include "kq/component/item/Costs.h"
#include "kq/component/item/EquipSlot.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/equip/EquipPage.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/reddots/Marks.h"
#include "kq/util/Quality.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "vtk/em/EMEffectType.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMQuality.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

namespace {

// Compares a piece of equipment with the better one into which it has been turned.
class UpEffectLayer : public PopUp {
public:
	UpEffectLayer(const EquipPtr& before, const EquipPtr& after);

private:
	void show(const EquipPtr& equip, const std::string& place, const std::string& when);
};

UpEffectLayer::UpEffectLayer(const EquipPtr& before, const EquipPtr& after)
    : PopUp("PackageUI_OrderAscendTips", "Panel_Tips", "T_Btn_Yes",
            {ClickSound::None, "PackageUI_OrderAscendTips+T_Btn_Yes"})
{
	show(before, "1", "Before");
	show(after, "2", "After");
	// One name serves both sides, because the two pieces are of the same kind.
	control("Text_Attack").setText(after->GetPropertiesName());
}

// The layout names its controls in two ways, some by number and some by "Before" and "After", so
// each side needs both endings.
void UpEffectLayer::show(const EquipPtr& equip, const std::string& place, const std::string& when)
{
	// Just this one property is put in, so getFightValue() tells what the piece itself contributes
	// and not the strength of the lord.
	zkLevelCreatureVO bonus;
	bonus.setEmPropAdd(equip->em_equip, equip->GetValueNow());
	fillEquipSlot(control("Panel_Shade_" + place), equip);
	control("T_Text_EquipmentName_" + place).setText(equip->name());
	control("T_Text_EquipmentName_" + place).setTextColor(Utils::getColorByquality(equip->quality));
	control("T_Text_Attack" + when).setText(engine::numberText(equip->GetValueNow()));
	control("T_Text_Combat" + when).setText(engine::numberText(bonus.getFightValue()));
}

// Strengthens a piece of equipment level by level, and at the highest level turns it into a better one.
class UpgradeEquipLayer : public EquipPage {
public:
	UpgradeEquipLayer();
	void UpdateDetail(const EquipPtr& piece) override;

private:
	void strengthen(const Request& request);
	void advance();

	EquipPtr equip;
	// Belongs to the piece in equip; UpdateDetail() replaces both together.
	Costs costs;
};

UpgradeEquipLayer::UpgradeEquipLayer()
{
	setContentSize(addLayout("EquipUI_Strengthen").contentSize());
	InteractEquip& smith = InteractEquip::getInstance();
	onRepeat("T_Btn_Sthengthen", [this, &smith] {
		// Here cover() is given the next step as a function, while the buttons below ask it for a
		// yes or no. The place in the pack is read when that function runs, so it is that of the
		// piece shown then.
		costs.cover(whileHere([this, &smith] { strengthen(smith.upgradeEquip(equip->packIndex)); }));
	});
	onRelease("T_Btn_Sthengthen_Auto", {ClickSound::Button, "Equip_Main+T_Btn_Sthengthen_Auto"}, [this, &smith] {
		if (costs.cover()) {
			strengthen(smith.autoUpgradeEquip(equip->packIndex));
		}
	});
	onRelease("T_Btn_Upgrade", {ClickSound::Button, "Equip_Main+T_Btn_Upgrade"}, [this] { advance(); });
}

// Has to run before any button is used, since the handlers read equip and costs without a test. It
// sets every control anew, so nothing of the previous piece remains.
void UpgradeEquipLayer::UpdateDetail(const EquipPtr& piece)
{
	equip = piece;
	const int highest = equip->getRequireStrengthLevel();
	const bool isHighest = equip->level >= highest;
	// Empty if no further value exists. Then the gain, the panel for the exchange and the costs
	// all disappear.
	const auto next = equip->GetValueNext();

	fillEquipSlot(control("T_Panel_Icon"), equip);
	control("T_Text_Name").setText(equip->name());
	control("T_Text_Name").setTextColor(Utils::getColorByquality(equip->quality));
	control("T_Text_Level").setText(std::to_string(equip->advace) + LocaleGlobal::JIE);
	control("T_Text_Lv").setText(std::to_string(equip->level) + "/" + std::to_string(highest));
	control("T_Text_Attribute_1").setText(equip->GetPropertiesName());
	// With 120 now and 135 next, this reads "120+15": the second number is the gain, not the next
	// value.
	control("T_Text_Attribute_2")
	    .setText(engine::numberText(equip->GetValueNow()) +
	             (next ? "+" + engine::numberText(*next - equip->GetValueNow()) : ""));
	control("T_Text_Attribute_2").setTextColor(Colors::ColorGreen);
	const bool hasBestQuality = equip->quality >= EMQuality::ORANGE;
	control("T_Text_UpgradeTips")
	    .setText(hasBestQuality ? LocaleGlobal::pinzhi
	                            : LocaleGlobal::UpAdvanceToQuality(equip->GetBreakAdvanceLevel()));

	// At level 19 of 20, both buttons for strengthening show. At 20 of 20 they give way to the
	// panel for the exchange, provided that there is a next value.
	control("T_Btn_Sthengthen").setVisible(!isHighest);
	control("T_Btn_Sthengthen_Auto").setVisible(!isHighest);
	control("T_Panel_Upgrade").setVisible(isHighest && next);
	// At the highest level the price comes from the table of exchanges. Below it, the price is
	// coins and stones, and the lord himself must have reached the level aimed at: a piece of
	// level 12 asks for a lord of level 13.
	costs = isHighest ? Costs(PubModel::getInstance().getequipAdvance(equip->id)->costs)
	                  : Costs()
	                        .coin(equip->GetStrengthNeedCoins())
	                        .lordLevel(equip->level + 1)
	                        .prop(EMProp::EQUIP_BREAK_QIANGHUASHI, equip->GetStrengthNeedProps());
	control("T_Panel_Costs").setVisible(next.has_value());
	costs.showOn(control("T_Panel_Costs"));
	// Must follow the assignment of costs, or the button would go by the price of the previous
	// step.
	control("T_Btn_Sthengthen").setTakesQuickTaps(costs.isCovered());
}

// Serves the single step and the automatic one, which differ just in their request. Sound and
// effect wait for success; the new numbers come through UpdateDetail().
void UpgradeEquipLayer::strengthen(const Request& request)
{
	ask(request, [this](const Event&) {
		SoundManager::getInstance().playQianghua();
		Utils::setChangeEffect(control("Panel_Effect"), EMEffectType::DaoJuQiangHua);
	});
}

void UpgradeEquipLayer::advance()
{
	if (costs.cover()) {
		// The old piece is captured by itself, because UpdateDetail() may have replaced equip by
		// the time the answer arrives.
		ask(InteractEquip::getInstance().advanceEquip(equip->packIndex), [before = equip](const Event&) {
			SoundManager::getInstance().playEffect("ui_equip_advance");
			// The kind stays the same through the exchange, so it finds the new piece. The player
			// record must already hold that piece when this runs.
			const EquipPtr after = InteractUser::getInstance().getUsedEquip(before->em_equip);
			windows::open(engine::make<UpEffectLayer>(before, after), windows::Card);
		});
	}
}

} // namespace

std::shared_ptr<EquipPage> EquipPage::upgrade()
{
	return engine::make<UpgradeEquipLayer>();
}
