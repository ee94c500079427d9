/*
 * Turns the prices of an action into a list of Cost entries, shows them beside what the player
 * has, and checks them before the action runs. The methods that add an entry return the object so
 * that calls can be chained, and the order of these calls is the order of the display and of the
 * check. Both forms of cover look for the first shortage and hand it to ItemUnEnough; the form
 * with an action tries again after a purchase.
 */
#include "kq/component/item/Costs.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/frame/UnitLayout.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/item/ItemUnEnough.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/PropFromDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Quality.h"
#include "kq/util/Text.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>

namespace {

// A cost beside the amount that the player has.
class CostCell : public UnitLayout {
public:
	explicit CostCell(const Cost& cost);

private:
	void refresh();

	const Cost cost;
};

} // namespace

CostCell::CostCell(const Cost& cost) : UnitLayout("CostUnit", "Panel_Cost"), cost(cost)
{
	showItem(control("T_Panel_Item"), cost.item, {.isShowNum = false, .canclick = !cost.isLordLevel});
	control("T_Text_Name").setText(cost.item.name);
	control("T_Text_Name").setTextColor(Utils::getColorByquality(cost.item.quality));
	// The cell fills in the amount once at the end of the constructor and again whenever the
	// player's record changes. Icon and name are set only here, since the cost is a fixed copy.
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	refresh();
}

void CostCell::refresh()
{
	engine::Widget& amount = control("T_Text_Amount");
	const int owned = cost.owned();
	const int needed = cost.item.count;
	// Shortened numbers can look equal although the player has too little.
	const bool isClear = owned == needed || Utils::convertBigNum(owned) != Utils::convertBigNum(needed);
	const auto text = [isClear](int number) { return isClear ? Utils::convertBigNum(number) : std::to_string(number); };
	amount.setText(text(owned) + "/" + text(needed));
	amount.setTextColor(cost.missing() > 0 ? Colors::ColorRed : Colors::ColorWhite);
}

int Cost::owned() const
{
	// For a level, the count of the item is the level that is needed, so a lord of level 9 who
	// needs level 12 is missing 3.
	return isLordLevel ? InteractUser::getInstance().record().level : item.getOwnedCount();
}

Costs::Costs(const Rows<DropDM>& prices)
{
	for (const auto& price : prices) {
		add(itemOf(*price));
	}
}

Costs& Costs::add(const packed::Item& item)
{
	costs.push_back({ItemVO(item)});
	return *this;
}

Costs& Costs::coin(double count)
{
	return add({.em_properties = EMProperties::COIN, .count = static_cast<int>(count)});
}

Costs& Costs::money(double count)
{
	return add({.em_properties = EMProperties::MONEY, .count = static_cast<int>(count)});
}

Costs& Costs::heroSoul(double count)
{
	return add({.em_properties = EMProperties::HERO_SOUL, .count = static_cast<int>(count)});
}

Costs& Costs::prop(int em_prop, double count)
{
	return add({.em_properties = EMProperties::PROP, .id = em_prop, .count = static_cast<int>(count)});
}

Costs& Costs::lordLevel(int level)
{
	// Experience stands for the level that it brings.
	Cost cost{ItemVO({.em_properties = EMProperties::EXP, .count = level}), true};
	// The entry borrows the item for experience, so its name and source are replaced. The flag set
	// above makes owned() compare levels.
	cost.item.name = LocaleGlobal::LEVELS;
	cost.item.source = PropFromDM::keyOf(0, 0);
	costs.push_back(std::move(cost));
	return *this;
}

void Costs::showOn(engine::Node& panel) const
{
	std::vector<engine::NodePtr> cells;
	for (const Cost& cost : costs) {
		cells.push_back(engine::make<CostCell>(cost));
	}
	Unit::showAll(panel, cells);
}

void Costs::cover(std::function<void()> action, int em_dropLocation) const
{
	const Cost* const missing = firstMissing();
	if (!missing) {
		return action();
	}
	// Holds copies of the list and the action, because the dialog calls this after cover has
	// returned. The whole list is checked again: with two things missing, buying the first brings
	// up the dialog for the second.
	const auto goOn = [costs = *this, action = std::move(action), em_dropLocation] {
		costs.cover(action, em_dropLocation);
	};
	ItemUnEnough::show(*missing, goOn, em_dropLocation);
}

bool Costs::cover() const
{
	const Cost* const missing = firstMissing();
	if (missing) {
		ItemUnEnough::show(*missing, nullptr, 0);
	}
	return !missing;
}

// Null if the player has everything.
const Cost* Costs::firstMissing() const
{
	const auto first = std::ranges::find_if(costs, [](const Cost& cost) { return cost.missing() > 0; });
	// Points into the vector, so the result is valid only until the list changes or goes away.
	return first == costs.end() ? nullptr : &*first;
}
