/*
 * Fills the main hero screen with two tabs, a list of heroes in two columns and the formation. The
 * list numbers its cells from 1, and Entries turns each number into an owned hero, the caption, a
 * hero known only by fragments or an empty place. showEntry then fills the cell accordingly. When
 * the player's record changes, the list, the hint for an empty list and the lord's portrait and
 * level are brought up to date together.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroesSelect.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/reddots/Dots.h"
#include "kq/model/reddots/Marks.h"
#include "kq/util/Icons.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/Stub.h"

#include "engine/Lists.h"

using engine::control;
using engine::Widget;

namespace {

// The player's heroes, the best first, and below them those of whom he only has fragments. A tap on a hero opens the
// screen where the hero grows.
class HeroesLayer : public Layer {
public:
	HeroesLayer();

private:
	void showLord();

	ScrollViewAsync heroes;
	Tabs tabs;
};

constexpr int columns = 2;

// What the list shows. A row with a caption stands between its two parts.
class Entries {
public:
	int count() const
	{
		const auto fragments = static_cast<int>(order.fragments.size());
		// Without fragments the list ends at the last owned hero, so the caption's key lies beyond
		// it and no caption appears.
		return fragments > 0 ? firstFragment + fragments - 1 : static_cast<int>(order.owned.size());
	}
	bool isCaption(int key) const { return key == firstFragment - columns; }
	// Null for the caption and for places that stay empty, also because a hero has left while the list was being
	// filled.
	HeroPtr hero(int key) const
	{
		// Keys start at 1. The upper bound keeps the index inside `fragments` when the list still
		// asks for a cell that has since gone.
		const bool isFragment = key >= firstFragment && key <= count();
		return key <= std::ssize(order.owned) ? order.owned[key - 1]
		       : isFragment                   ? order.fragments[key - firstFragment]
		                                      : nullptr;
	}

private:
	const PlayerHeroes::Order& order = InteractUser::getInstance().getHeroesByorder();
	// Rounds up to whole rows: 5 heroes in 2 columns take 3. The members depend on each other in
	// this order, so `order` must stay declared first.
	const int ownedRows = (static_cast<int>(order.owned.size()) + columns - 1) / columns;
	// One more row is left for the caption. With 5 owned heroes this is (3 + 1) * 2 + 1 = 9: keys
	// 1 to 5 are owned, 6 is empty, 7 is the caption, 8 is empty, and the fragments start at 9.
	const int firstFragment = (ownedRows + 1) * columns + 1;
};

void showHero(Widget& cell, const HeroPtr& hero)
{
	fillHeroCell(cell, *hero);
	showHeroName(control(cell, "T_Hero_Name_L"), *hero);
	showHeroKind(cell, *hero);
	const bool canGrow = hero->isComplete && (dots::canUpgrade(*hero) || dots::canBreakthrough(*hero));
	constexpr engine::Point inFront{-0.5, 0}; // of the hero's class
	// All three class images are set, shown or not, and a hidden one also loses its red dot, so a
	// cell that held another hero keeps no trace of him.
	for (const int heroClass : {1, 2, 3}) {
		Widget& text = control(cell, "Image_Quality_" + std::to_string(heroClass));
		const bool isShown = heroClass == Utils::getHeroClass(*hero);
		text.setVisible(isShown);
		Utils::setReddot(text, isShown && canGrow, inFront);
	}
	Widget& fightValue = control(cell, "T_Value_Combat");
	fightValue.setVisible(hero->isComplete);
	fightValue.setText(LocaleGlobal::fightValue_is(hero->getHeroFightValueByHeroDM()));

	// The whole cell has to be set before its name is ungrayed below; the other way round, the
	// name of an incomplete hero would turn grey again.
	hero->isComplete ? Stub::ungrayNode(cell) : Stub::grayNode(cell);
	// The player reads whom he can still recruit.
	Stub::ungrayNode(control(cell, "T_Hero_Name_L"));
	Widget& button = control(cell, "T_Btn_Hero_L");
	ScreenBase::onRelease(button, {ClickSound::Button, heroGuideKey("HeroesMainUI+T_Btn", *hero)},
	                      [hero] { openScreen("HeroDetailLayer", hero); });
	// An incomplete hero has no screen to open, so his button takes no touches.
	button.setTouchEnabled(hero->isComplete);
}

void showEntry(Widget& cell, int key)
{
	// Built anew for each cell, because an Entries keeps the row numbers from its construction and
	// would no longer fit the order after heroes come or go.
	const Entries entries;
	const HeroPtr hero = entries.hero(key);
	control(cell, "T_Panel_Cut-off").setVisible(entries.isCaption(key));
	control(cell, "T_Panel_HeroesUnit_L").setVisible(hero != nullptr);
	if (hero) {
		showHero(cell, hero);
	}
}

HeroesLayer::HeroesLayer()
{
	addLayout("HeroesMainUI");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::hero), .guideKey = "HeroesMainUI+T_Btn_Back"});
	tabs.init(*this, {{.button = "T_Btn_Hero",
	                   .panel = "Panel_Hero",
	                   .guideKey = "HeroesMainUI+T_Btn_Hero",
	                   .dot = dots::heroGrowth},
	                  {.button = "T_Btn_Formation",
	                   .panel = "Panel_ToPlay",
	                   .show = [this] { Unit::showIn(control("Panel_ToPlay"), engine::make<HeroesSelect>()); },
	                   .guideKey = "HeroesMainUI+T_Btn_Formation",
	                   .dot = dots::formation}});
	heroes.fill(control<engine::ScrollView>("T_HeroContainer"),
	            {Entries().count(), "HeroesUnit", "Panel_HeroesUIUnit", showEntry}, columns,
	            {.spaceX = 8, .spaceY = 8});
	// The hint appears only if the player has neither heroes nor fragments.
	const auto showHint = [this] { control("Text_Nothing").setVisible(Entries().count() == 0); };
	showHint();
	showLord();
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this, showHint] {
		heroes.updateUnits(Entries().count());
		showHint();
		showLord();
	});
}

// Heroes don't pass their lord's level.
void HeroesLayer::showLord()
{
	const User& user = InteractUser::getInstance().record();
	control("T_Icon_user").setPicture(Utils::getPortrait(user.em_roleType));
	control("T_UserLV").setText(LocaleGlobal::wearLevel(user.level));
}

} // namespace

static const ScreenEntry<HeroesLayer> entry("HeroesLayer");
