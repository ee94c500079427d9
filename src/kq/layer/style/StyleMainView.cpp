/*
 * Shows the temple's entrance with up to three halls, each with its name, required level, guard
 * and progress. The constructor sets up each hall that exists through addHall(), which paints the
 * fixed parts and follows the record for the rest. refresh() then repaints one hall at a time. A
 * tap on a hall opens StyleFightAndWakeLayer with it, while the turntable is added on top of this
 * view.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/style/TempleLayer.h"
#include "kq/model/PubModel.h"
#include "kq/model/reddots/Marks.h"
#include "kq/util/Effects.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// The layout has a panel for each of them.
constexpr int hallCount = 3;

// The hero temple: its halls, which open at certain levels of the lord, and the way to the turntable.
class StyleMainView : public TempleLayer {
public:
	StyleMainView();

private:
	// The number is kept as text because it ends the names of the hall's controls, such as
	// "T_Text_Name_2" for hall 2.
	void addHall(const Found<StyleDM>& hall, const std::string& number);
	void refresh(const StyleDM& hall, const std::string& number);
	void openTurntable();
};

StyleMainView::StyleMainView()
{
	addLayout("LayoutUi_Main");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::style)});
	for (int number = 1; number <= hallCount; ++number) {
		// A number without a hall hides its panel, and addHall() is skipped, so nothing later
		// touches that panel's controls.
		const auto hall = PubModel::getInstance().getStyle(number);
		control("Panel_Level_" + std::to_string(number)).setVisible(hall != nullptr);
		if (hall) {
			addHall(hall, std::to_string(number));
		}
	}
	onRelease("T_Btn_Ruler", [] { openWindow("FunctionDescriptionLayer", EMFunction::style); });
	onRelease("T_Btn_RotaryTable", [this] { openTurntable(); });
	Utils::addEffect(control("T_Btn_RotaryTable"), "ui_choujianganniu", "animation", true);
	// The flag lives in InteractUser, not in this view, so a view built later still knows whether
	// the turntable was opened.
	Utils::setReddot(control("T_Btn_RotaryTable"), InteractUser::getInstance().isShowStyleTurnTableRedPot);
	watchTickets();
}

void StyleMainView::addHall(const Found<StyleDM>& hall, const std::string& number)
{
	control("T_Text_Name_" + number).setText(hall->name);
	control("T_Text_Level_" + number).setText(LocaleGlobal::levelUnlock(hall->levelRequire));
	// The handlers copy the hall. The reference belongs to a variable in the constructor's loop,
	// which is gone by the time of a tap.
	onRelease("T_BtnOnlyHero_" + number,
	          {ClickSound::Button, "LayoutUi_Main+T_BtnOnlyHero_" + number, &control("T_Light_" + number)},
	          [hall] { openScreen("StyleFightAndWakeLayer", hall); });
	// The guard is the boss of the hall's first stage, whichever stage the player's record names.
	// A hall without stages, or whose hero isn't found, just stays without a figure.
	const auto stages = PubModel::getInstance().getStyleLevelById(hall->level_id);
	const auto guard = stages && stages->levels.size() > 0
	                       ? PubModel::getInstance().getHero(stages->levels.first()->boss_id)
	                       : nullptr;
	if (guard) {
		Unit::showIn(control("Panel_Boss_" + number),
		             engine::make<HeroShowUnit>(guard->info->quality, guard->skeleton));
	}
	// Each field has its part in refresh(): the level opens the hall, hero_style changes the
	// number of awakened relations, and the tickets decide the red dot.
	follow({&User::level, &User::hero_style, &User::styleTicket}, [this, hall, number] { refresh(*hall, number); });
}

void StyleMainView::refresh(const StyleDM& hall, const std::string& number)
{
	const InteractUser& player = InteractUser::getInstance();
	// The required level itself is enough: a hall for level 30 is closed at 29 and open at 30. The
	// lock and the progress text take turns, so exactly one of them is visible.
	const bool isOpen = player.record().level >= hall.levelRequire;
	control("T_BtnOnlyHero_" + number).setEnabled(isOpen);
	control("T_Panel_Unlock_" + number).setVisible(!isOpen);
	control("Text_Awake_" + number).setVisible(isOpen);
	control("Text_Awake_" + number)
	    .setText(std::to_string(player.getRelationAwakeById(hall)) + "/" + std::to_string(hall.relations.size()));
	// A ticket alone isn't enough, since a closed hall can't be entered to spend it.
	Utils::setReddot(control("T_Panel_RedDot_" + number), isOpen && player.record().styleTicket > 0);
}

void StyleMainView::openTurntable()
{
	// Cleared as soon as the wheel is opened, whether or not the player turns it. The dot is
	// removed by hand, because it was set once in the constructor and doesn't follow the flag.
	InteractUser::getInstance().isShowStyleTurnTableRedPot = false;
	Utils::setReddot(control("T_Btn_RotaryTable"), false);
	addChild(createScreen("StyleTurnTableLayer"));
}

const ScreenEntry<StyleMainView> entry("StyleMainView");

} // namespace
