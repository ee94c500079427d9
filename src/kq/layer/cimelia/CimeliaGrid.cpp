/*
 * Draws treasures into numbered places of a scroll view and turns touches on them into taps or
 * long presses. init() stores the plan and creates the cells, and show() replaces the treasures
 * and has the cells updated. Both drawing and touching find the treasure through cimeliaAt(), by
 * its own index and not by its position in the vector.
 */
#include "kq/layer/cimelia/CimeliaGrid.h"

#include "kq/component/item/ItemDrop.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/GuideControls.h"
#include "vtk/em/EMProperties.h"

#include "host/Stub.h"
#include "host/ZKEnum.h"

#include <algorithm>
#include <utility>

using engine::control;
using engine::TouchPhase;
using engine::Widget;

void fillCimeliaCell(Widget& cell, const CimeliaPtr& cimelia)
{
	Widget& panel = control(cell, "T_Panel_Item");
	// Cells are filled again and again, so the old icon must go first. For a null treasure the
	// panel then stays empty.
	panel.removeAllChildren();
	if (cimelia) {
		showItem(panel, ItemVO({.em_properties = EMProperties::CIMELIA, .id = cimelia->id, .exp = cimelia->exp}),
		         {.isShowLevel = true, .canclick = false});
	}
}

CimeliaPtr cimeliaAt(const std::vector<CimeliaPtr>& cimelias, int place)
{
	const auto found = std::ranges::find(cimelias, place, [](const CimeliaPtr& each) { return each->index; });
	return found == cimelias.end() ? nullptr : *found;
}

void CimeliaGrid::init(engine::ScrollView& view, Plan given)
{
	plan = std::move(given);
	// The cells call back into this object, so it must stay at its address as long as they live.
	cells.fill(
	    view,
	    {plan.places, "CimeliaUI_ItemUnit", "Panel_ItemUnit", [this](Widget& cell, int place) { update(cell, place); }},
	    5);
}

void CimeliaGrid::show(std::vector<CimeliaPtr> next)
{
	cimelias = std::move(next);
	cells.updateUnits();
}

void CimeliaGrid::update(Widget& cell, int place)
{
	const CimeliaPtr cimelia = cimeliaAt(cimelias, place);
	fillCimeliaCell(cell, cimelia);
	Widget& button = control(cell, "T_Btn_ItemBox");
	// The handler keeps the place and not the treasure, so a touch acts on what lies there at that
	// moment.
	button.onTouch([this, place](Widget&, TouchPhase phase) { touch(place, phase); });
	button.setTouchEnabled(cimelia != nullptr);
	if (!plan.guideKey.empty()) {
		GuideControls::getInstance().registWiget(button, plan.guideKey + std::to_string(place));
	}
}

void CimeliaGrid::touch(int place, TouchPhase phase)
{
	const double now = Stub::getTimeMs().value_or(0);
	if (phase == TouchPhase::Began) {
		pressedAt = now;
	}
	// The treasure may have left between press and release, so a null is possible here and ends
	// the touch.
	const CimeliaPtr cimelia = cimeliaAt(cimelias, place);
	if (phase != TouchPhase::Ended || !cimelia) {
		return;
	}
	SoundManager::getInstance().play(ClickSound::Button);
	// A press of exactly TIME_LONG_PRESS already counts as long. onTap is called without a check,
	// so each plan must set it.
	if (plan.onHold && now - pressedAt >= TIME_LONG_PRESS) {
		plan.onHold(cimelia);
	} else {
		plan.onTap(cimelia);
	}
	if (!plan.guideKey.empty()) {
		GuideHandler::getInstance().reportClick(plan.guideKey + std::to_string(place));
	}
}
