/*
 * Builds a button for a special property, with its picture and level, and a description that
 * appears when the button is pressed. The description is a child of the button: the touch handler
 * from create() adds it through describe() and clears it by removing the button's children.
 */
#include "kq/component/hero/PropUnit.h"

#include "kq/component/frame/Unit.h"
#include "vtk/em/EMPropType.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Director.h"

#include <algorithm>
#include <string>

using engine::control;
using engine::TouchPhase;
using engine::Widget;

namespace {

std::string effectOf(int em_propType)
{
	switch (em_propType) {
	case EMPropType::SHUANGBEI: return LocaleGlobal::SHUANGBEI_DISC;
	case EMPropType::ZHUOYUE: return LocaleGlobal::ZHUOYUE_DISC;
	case EMPropType::LUCKY: return LocaleGlobal::LUCKY_DISC;
	case EMPropType::WUSHI: return LocaleGlobal::WUSHI_DISC;
	default: return "";
	}
}

// Shows what the property does above the button, at its upper right corner but inside the window.
void describe(int em_propType, Widget& button)
{
	constexpr int aboveAll = 100;
	const auto detail = Unit::create("HeroesUI_SkillsDescribe", "Panel_Detail");
	control(*detail, "T_Text_Name").setText(LocaleGlobal::getPropertyName(em_propType));
	control(*detail, "T_Text_Effect").setText(effectOf(em_propType));
	const engine::Size window = engine::director().windowSize();
	const engine::Size size = detail->contentSize();
	const engine::Transform place = button.toWorld();
	const engine::Point corner = place * engine::Point{button.contentSize().width, button.contentSize().height};
	// The corner is limited in window coordinates and then turned back into those of the button,
	// the parent. With a window 960 wide, a detail 300 wide and a corner at 800, x is limited to
	// 660.
	detail->setPosition(place.inverse() * engine::Point{std::min(corner.x, window.width - size.width),
	                                                    std::min(corner.y, window.height - size.height)});
	// As a child of the button, the detail could otherwise be covered by what is drawn later.
	detail->setGlobalZ(aboveAll);
	button.addChild(detail);
}

} // namespace

std::shared_ptr<Widget> PropUnit::create(int em_propType, int level)
{
	auto unit = Unit::create("HeroesUI_AdvanceSkillUnit", "Panel_Btn_Skill");
	Widget& text = control(*unit, "T_Text_AdvanceSkillLv");
	text.setVisible(level > 0);
	text.setText(std::to_string(level));
	const std::string picture = "texture/icon/AdvanceSkill/Advance_Skill_" + std::to_string(em_propType);
	Widget& button = control(*unit, "T_Btn_Skill");
	button.setPictures(picture + ".png", picture + ".png", picture + "_F.png");
	// Level 0 hides the number and changes the look, but the handler below is installed at any
	// level.
	button.setBright(level > 0);
	button.onTouch([em_propType](Widget& held, TouchPhase phase) {
		// Clearing first keeps descriptions from piling up. It also means that the button can't
		// have other children.
		held.removeAllChildren();
		if (phase == TouchPhase::Began) {
			describe(em_propType, held);
		}
	});
	return unit;
}
