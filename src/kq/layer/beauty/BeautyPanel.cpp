/*
 * Turns the property a beauty raises into a short text and gives the panels their common entry
 * point, show().
 */
#include "kq/layer/beauty/BeautyPanel.h"

#include "kq/dm/PropertiesDM.h"
#include "kq/vo/zkLevelCreatureVO.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

std::string bonusOf(const LevelBeautyDM& beauty)
{
	const Rows<PropertiesDM> bonuses = beauty.getPropertyByCurLingerTime(1);
	if (bonuses.size() == 0) {
		return "";
	}
	const int em_propType = bonuses.first()->em_propType;
	const std::string name = LocaleGlobal::getPropertyName(em_propType);
	// The sum starts from a fresh object, so the number is her share alone.
	zkLevelCreatureVO sum;
	beauty.addPropertiesTo(sum);
	return beauty.isCalled ? name + "+" + engine::numberText(sum.getEmProp(em_propType)) : name;
}

BeautyPanel::BeautyPanel(std::string_view panel) : UnitLayout("EnchantressUI_Panels", panel) {}

void BeautyPanel::show(const BeautyPtr& shown)
{
	// refresh() reads this field, so it is set first.
	beauty = shown;
	refresh();
}
