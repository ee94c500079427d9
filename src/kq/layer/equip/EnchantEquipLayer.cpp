#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractEquip.h"
#include "kq/layer/equip/EquipPage.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/pub/PubPropType.h"

#include "engine/Text.h"

using Design = PubDesignGlobal;

namespace {

// Gives a piece of equipment two random properties. Whoever wants to keep one of them locks it for yuanbao.
class EnchantEquipLayer : public EquipPage {
public:
	EnchantEquipLayer();
	void UpdateDetail(const EquipPtr& piece) override;

private:
	void showProperty(int number);
	void showLockPrice();
	void enchant(const Costs& costs, bool isMoney);
	bool isLocked(int number) { return control("T_Btn_Lock_Property_" + std::to_string(number)).isSelected(); }
	double lockPrice();
	Costs materials() const;

	EquipPtr equip;
};

EnchantEquipLayer::EnchantEquipLayer()
{
	setContentSize(addLayout("EquipUI_Enchant").contentSize());
	onRelease("T_Btn_Lock_Property_1", [this] { showLockPrice(); });
	onRelease("T_Btn_Lock_Property_2", [this] { showLockPrice(); });
	control("T_RMBCost").setText(std::to_string(Design::EQUIP_ENCHANT_USE_MONEY_NEED));
	onRelease("T_Btn_Enchant", {ClickSound::Button, "EquipUI_Enchant+T_Btn_Enchant"},
	          [this] { enchant(materials().money(lockPrice()), false); });
	onRelease("T_Btn_Enchant_RMB", [this] { enchant(Costs().money(Design::EQUIP_ENCHANT_USE_MONEY_NEED), true); });
}

void EnchantEquipLayer::UpdateDetail(const EquipPtr& piece)
{
	if (!equip || equip->em_equip != piece->em_equip) {
		control("T_Btn_Lock_Property_1").setSelected(false);
		control("T_Btn_Lock_Property_2").setSelected(false);
		showLockPrice();
	}
	equip = piece;
	const bool isEnchanted = equip->enchantments[0].level + equip->enchantments[1].level > 0;
	control("T_Panel_EnchantProperty").setVisible(isEnchanted);
	control("T_Panel_EnchantProperty_None").setVisible(!isEnchanted);
	showProperty(1);
	showProperty(2);
	materials().showOn(control("T_Panel_Costs"));
}

void EnchantEquipLayer::showProperty(int number)
{
	const auto [em_propType, level] = equip->enchantments.at(number - 1);
	const double value = PubPropType::equip_enchant_propValue(em_propType, level);
	const std::string place = std::to_string(number);
	control("T_Text_Property_" + place).setText(LocaleGlobal::getPropertyName(em_propType));
	control("T_Value_Property_Add_" + place).setText("+" + PropertiesDM::valueText(value));
	control("T_Text_PropertyLimit_" + place)
	    .setText(LocaleGlobal::EQUIPENCHANTPROPTERTY +
	             PropertiesDM::valueText(equip->GetEnchantTypeMaxValue(em_propType)));
}

void EnchantEquipLayer::showLockPrice()
{
	control("T_LockRMBCost_1").setText(engine::numberText(lockPrice()));
}

double EnchantEquipLayer::lockPrice()
{
	const int locks = isLocked(1) + isLocked(2);
	return (locks > 0 ? Design::enchant_lock1_money_need() : 0) + (locks > 1 ? Design::enchant_lock2_money_need() : 0);
}

Costs EnchantEquipLayer::materials() const
{
	return Costs().coin(equip->GetEnchantNeedCoins()).prop(equip->getEMProp(), equip->getEnchantPropNeed());
}

void EnchantEquipLayer::enchant(const Costs& costs, bool isMoney)
{
	if (costs.cover()) {
		ask(InteractEquip::getInstance().enchantEquip(true, equip->packIndex, isLocked(1), isLocked(2), isMoney),
		    {.onRefusal =
		         [](const Event& reply) {
			         const engine::Value& reason = reply["em_error"];
			         showCommonTip(reason == EMError::FAILED ? LocaleGlobal::FUNNOTOPEN : LocaleEMError::label(reason));
		         },
		     .refusal = Refusal::Silence});
	}
}

} // namespace

std::shared_ptr<EquipPage> EquipPage::enchant()
{
	return engine::make<EnchantEquipLayer>();
}
