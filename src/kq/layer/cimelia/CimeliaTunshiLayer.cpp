/*
 * Lets one treasure eat up to eight others and previews the result. `food` holds the selection
 * over the bag, and each change of it leads through showBoxes() to preview(), which calculates
 * with growthOf(). devour() sends places to the server. When the bag or the worn treasures change,
 * refresh() finds the eater again and offers the bag anew.
 */
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/interact/InteractCimelia.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/cimelia/CimeliaChoice.h"
#include "kq/layer/cimelia/CimeliaGrid.h"
#include "kq/layer/cimelia/Devouring.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Clock.h"

#include <string>

namespace {

// Both the limit of the selection and the number of boxes. The layout needs a T_Btn_ItemBox_ for
// each number from 1 to this one.
constexpr int most = 8;

// Feeds treasures from the bag to another treasure, and shows before what becomes of it.
class CimeliaTunshiLayer : public PopUp {
public:
	CimeliaTunshiLayer(CimeliaPtr cimelia, bool isWorn);

private:
	void refresh();
	void showBoxes();
	void preview();
	void devour();

	// Replaced by refresh(), since it is a snapshot that grows old once the treasure has eaten. It
	// may be null, which is checked before each use.
	CimeliaPtr eater;
	// Tells which list the eater's index belongs to: the worn treasures or the bag. The server is
	// told as well.
	const bool isWorn;
	CimeliaChoice food;
};

CimeliaTunshiLayer::CimeliaTunshiLayer(CimeliaPtr cimelia, bool isWorn)
    : PopUp("CimeliaUI_Devour", "Devour", "T_Btn_Cancel"), eater(std::move(cimelia)), isWorn(isWorn)
{
	food.init(control<engine::ScrollView>("T_ItemContainer"), most, [this] { showBoxes(); });
	for (int box = 1; box <= most; ++box) {
		// Boxes count from 1 in the order of choosing, the same as in showBoxes().
		onRelease("T_Btn_ItemBox_" + std::to_string(box), {}, [this, box] { food.giveBack(box); });
	}
	onRelease("T_Btn_Devour", [this] { devour(); });
	follow({&User::cimelias, &User::usedCimelias}, [this] { refresh(); });
}

void CimeliaTunshiLayer::refresh()
{
	const InteractUser& player = InteractUser::getInstance();
	const auto bag = player.getCimelias();
	// Looks the eater up by its index to get its new experience. If it isn't found, the last known
	// one stays on the screen.
	if (const CimeliaPtr now = cimeliaAt(isWorn ? player.getUsedCimelias() : bag, eater ? eater->index : 0)) {
		eater = now;
	}
	std::vector<CimeliaPtr> places;
	// The list has an entry for each place, null where nothing lies, so place 3 is entry 2.
	for (int place = 1; place <= PubDesignGlobal::MAX_CIMELIA_PACK_NUM; ++place) {
		// A treasure can't eat itself. This concerns just an eater from the bag: a worn one with
		// index 3 has nothing to do with place 3 of the bag, which stays on offer.
		const bool isEater = !isWorn && eater && place == eater->index;
		places.push_back(isEater ? nullptr : cimeliaAt(bag, place));
	}
	food.show(std::move(places));
	showBoxes();
}

void CimeliaTunshiLayer::showBoxes()
{
	const auto& chosen = food.chosen();
	for (int box = 1; box <= most; ++box) {
		engine::Widget& panel = control("T_Btn_ItemBox_" + std::to_string(box));
		// With three chosen, boxes 1 to 3 are filled, and 4 to 8 are emptied and stop taking
		// touches. So giveBack() isn't called by touch for an empty box.
		const bool isFilled = box <= std::ssize(chosen);
		fillCimeliaCell(panel, isFilled ? chosen[box - 1] : nullptr);
		panel.setTouchEnabled(isFilled);
	}
	control("T_Btn_Devour").setEnabled(!chosen.empty());
	if (eater) {
		preview();
	}
}

void CimeliaTunshiLayer::preview()
{
	const Growth growth = growthOf(*eater, food.chosen());
	showItem(control("Devour/T_Panel_Item"), ItemVO({.em_properties = EMProperties::CIMELIA, .id = eater->id}),
	         {.canclick = false});
	control("T_Text_Name").setText(eater->cimeliaDM->name);
	control("T_Text_Name").setTextColor(Utils::getColorByquality(eater->quality));
	control("T_Value_ExpGet").setText(std::to_string(growth.expGet));
	control("T_Value_Level").setText(std::to_string(growth.level));
	control("T_Value_Level_Add").setText(std::to_string(growth.nextLevel));
	control("T_Value_Exp").setText(growth.expText());
	control("T_Text_Property").setText(growth.property);
	control("T_Value_Property").setText(growth.value);
	control("T_Value_Property_Add").setText(growth.nextValue);
	// Green means that a level is gained, such as from 4 to 5. Experience that doesn't reach the
	// next level leaves both texts white.
	const auto color = growth.nextLevel > growth.level ? Colors::ColorGreen : Colors::ColorWhite;
	control("T_Value_Level_Add").setTextColor(color);
	control("T_Value_Property_Add").setTextColor(color);
}

void CimeliaTunshiLayer::devour()
{
	engine::Value places = engine::Value::list();
	for (const CimeliaPtr& cimelia : food.chosen()) {
		// The food is named by its places in the bag, not by its kinds, as several treasures may
		// be of one kind.
		places.append(cimelia->index);
	}
	ask(InteractCimelia::getInstance().eatOneCimelia(isWorn, eater ? eater->index : 0, places),
	    [](const Event&) { SoundManager::getInstance().playEffect("ui_compose_success"); });
}

const ScreenEntry<CimeliaTunshiLayer, CimeliaPtr, bool> entry(
    "CimeliaTunshiLayer",
    [] {
	    // The screen needs a treasure as its eater, and front() isn't allowed on an empty bag.
	    // Then a new one stands in, at place 1 without experience.
	    const auto bag = InteractUser::getInstance().getCimelias();
	    return bag.empty() ? std::make_shared<LevelCimeliaDM>(PubModel::getInstance().getCimelia(1), 1, 0)
	                       : bag.front();
    },
    false);

} // namespace
