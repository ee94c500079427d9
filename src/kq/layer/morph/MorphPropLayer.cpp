/*
 * Shows the lord's costumes as a scrolling list, with the sum of their properties beside it. The
 * constructor does all the work: it takes the costumes from InteractUser, hands the list a
 * callback that draws one cell through showCostume, and reads the totals from RoleProp. The totals
 * are not added up here from the listed costumes.
 */
#include "kq/component/item/ItemDrop.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/util/Quality.h"

#include "engine/Text.h"

using engine::numberText;
using engine::Widget;

namespace {

// The player's costumes, and what they add to the lord together.
class MorphPropLayer : public PopUp {
public:
	MorphPropLayer();

private:
	ScrollViewAsync list;
};

void showCostume(Widget& cell, const HeroFashionDM& fashion)
{
	const ItemVO item({.em_properties = EMProperties::HERO_FASHION, .id = fashion.id});
	showItem(engine::control(cell, "Panel_ItemMain"), item);
	engine::control(cell, "T_Text_Name").setText(item.name);
	engine::control(cell, "T_Text_Name").setTextColor(Utils::getColorByquality(item.quality));
}

MorphPropLayer::MorphPropLayer() : PopUp("MainScene_Overview", "Panel_Overview", "T_Btn_Cancel")
{
	const auto fashions = InteractUser::getInstance().getHeroFashions();
	control("Text_Nothing").setVisible(fashions.empty());
	// The callback captures the costumes by value, so it can still draw cells after the
	// constructor has returned and its local variable is gone. Keys count from 1 and the container
	// from 0, hence key - 1.
	list.fill(control<engine::ScrollView>("ScrollView_Items"),
	          {static_cast<int>(fashions.size()), "ItemUnitUI_HeroNew", "Panel_Item",
	           [fashions](Widget& cell, int key) { showCostume(cell, *fashions[key - 1]); }},
	          3);
	const zkLevelCreatureVO& sum = RoleProp::getRoleProperties().rolePropertiesVO_heroFashion;
	control("T_lbHP").setText(numberText(sum.hp));
	control("T_lbAttack").setText(numberText(sum.attack_physics));
	control("T_lbMagicAttack").setText(numberText(sum.attack_magic));
	control("T_lbDefense").setText(numberText(sum.defence_physics));
	control("T_lbMagicDefense").setText(numberText(sum.defence_magic));
	control("T_Text_Textfight_0").setText(numberText(sum.getFightValue()));
}

const ScreenEntry<MorphPropLayer> entry("MorphPropLayer");

} // namespace
