/*
 * Keeps a choice of treasures from a scrolling list. `show` replaces what is offered, `update`
 * draws each cell with its mark, and taps, `choose` and `giveBack` alter the choice and end in
 * `changed`. `init` must come first, as it sets the limit and the way cells are drawn.
 */
#include "kq/layer/cimelia/CimeliaChoice.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/layer/ScreenBase.h"
#include "kq/layer/cimelia/CimeliaGrid.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>
#include <utility>

using engine::Widget;

namespace {

// Treasures are told apart by their places in the bag.
auto isAt(int place)
{
	// Null is tested because the offered list may contain empty places.
	return [place](const CimeliaPtr& cimelia) { return cimelia && cimelia->index == place; };
}

} // namespace

void CimeliaChoice::init(engine::ScrollView& view, int most, std::function<void()> change)
{
	limit = static_cast<std::size_t>(most);
	onChange = std::move(change);
	// Keys count from 1, so key 1 draws `offered[0]`.
	cells.fill(view,
	           {0, "CimeliaUI_ItemDevourUnit", "Panel_ItemUnit",
	            [this](Widget& cell, int key) { update(cell, offered[key - 1]); }},
	           4);
}

void CimeliaChoice::show(std::vector<CimeliaPtr> next)
{
	offered = std::move(next);
	// Compares with the new list, which must therefore be stored first. `onChange` isn't called
	// for treasures dropped here.
	std::erase_if(selected,
	              [this](const CimeliaPtr& each) { return std::ranges::none_of(offered, isAt(each->index)); });
	cells.updateUnits(static_cast<int>(offered.size()));
}

void CimeliaChoice::choose(std::vector<CimeliaPtr> cimelias)
{
	selected = std::move(cimelias);
	changed();
}

void CimeliaChoice::giveBack(int number)
{
	if (number <= std::ssize(selected)) {
		// Number 2 removes the element at index 1, and later ones move up. Numbers must start at
		// 1; those past the end are ignored.
		selected.erase(selected.begin() + number - 1);
		changed();
	}
}

void CimeliaChoice::update(Widget& cell, const CimeliaPtr& cimelia)
{
	fillCimeliaCell(cell, cimelia);
	Widget& button = engine::control(cell, "T_Btn_Items");
	if (cimelia) {
		Unit::setMark(cell, std::ranges::any_of(selected, isAt(cimelia->index)));
		ScreenBase::onRelease(button, {}, [this, cimelia] { toggle(cimelia); });
	}
	button.setTouchEnabled(cimelia != nullptr);
}

void CimeliaChoice::toggle(const CimeliaPtr& cimelia)
{
	// The removal is also the test: if nothing was erased, the treasure wasn't chosen yet and is
	// added, provided the limit allows it.
	if (std::erase_if(selected, isAt(cimelia->index)) == 0) {
		if (selected.size() >= limit) {
			return showCommonTip(LocaleGlobal::eatListFull);
		}
		selected.push_back(cimelia);
	}
	changed();
}

void CimeliaChoice::changed()
{
	cells.updateUnits();
	if (onChange) {
		onChange();
	}
}
