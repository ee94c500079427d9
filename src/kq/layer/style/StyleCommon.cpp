#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/hero/TeamSlots.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "vtk/locale/LocaleGlobal.h"

#include <string>
#include <vector>

using engine::Widget;

namespace {

// A smaller form of the formation, for the three main heroes only. A tap on a hero puts him into the first free slot,
// or takes him out of the team.
class StyleCommon : public PopUp {
public:
	StyleCommon();

private:
	void refresh();
	void showHero(Widget& cell, int key);
	void choose(const HeroPtr& hero);
	// An empty slot takes the hero; without a hero, the slot becomes empty.
	void set(int place, const HeroPtr& hero);

	std::vector<HeroPtr> heroes;
	ScrollViewAsync list;
};

constexpr int noPlace = 0;

// The slot of a main hero. Partners don't count.
int getHeroUsedID(const LevelHeroDM& hero)
{
	for (const TeamSlot& slot : InteractUser::getInstance().getLineUp().slotsOf(hero.id)) {
		if (slot.partner == 0) {
			return slot.place;
		}
	}
	return noPlace;
}

// The first main slot that is open and free.
int getBlinkPos()
{
	const InteractUser& player = InteractUser::getInstance();
	const LineUp& team = player.getLineUp();
	for (int place = 1; place <= std::ssize(team.places); ++place) {
		if (!team.at({place}) && TeamSlot{place}.requiredLevel() <= player.record().level) {
			return place;
		}
	}
	return noPlace;
}

StyleCommon::StyleCommon() : PopUp("HeroesMainUI_Style", "Panel_Formation", "T_Btn_Cancel")
{
	showBattleTeam(*this, {});
	for (int place = 1; place <= std::ssize(LineUp().places); ++place) {
		const std::string button = "T_Btn_Empty_" + std::to_string(place);
		onRelease(button, {ClickSound::Button, "HeroesMainUI+T_Btn_HeroFightUnit_" + std::to_string(place)},
		          [this, place] {
			          if (InteractUser::getInstance().getLineUp().at({place})) {
				          set(place, nullptr);
			          }
		          });
	}
	heroes = InteractUser::getInstance().getHeroesByorder().owned;
	list.fill(control<engine::ScrollView>("ScrollView_Heroes"),
	          {static_cast<int>(heroes.size()), "ItemUnitUI_Hero", "Panel_Item",
	           [this](Widget& cell, int key) { showHero(cell, key); }},
	          7, {.marginX = 6, .marginY = 6, .spaceX = 22, .spaceY = 10});
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
}

void StyleCommon::refresh()
{
	heroes = InteractUser::getInstance().getHeroesByorder().owned;
	list.updateUnits(static_cast<int>(heroes.size()));
}

void StyleCommon::showHero(Widget& cell, int key)
{
	const HeroPtr& hero = heroes[key - 1];
	fillHeroCell(cell, *hero);
	Unit::setMark(cell, getHeroUsedID(*hero) != noPlace);
	onRelease(cell, [this, hero] { choose(hero); });
}

void StyleCommon::choose(const HeroPtr& hero)
{
	if (const int taken = getHeroUsedID(*hero)) {
		set(taken, nullptr);
	} else if (const int free = getBlinkPos()) {
		set(free, hero);
	} else {
		showCommonTip(LocaleGlobal::MAXHEROESSELECT);
	}
}

void StyleCommon::set(int place, const HeroPtr& hero)
{
	ask(InteractHero::getInstance().updateUsedHero(place, hero ? hero->heroIndex : 0), nullptr);
}

const ScreenEntry<StyleCommon> entry("StyleCommon");

} // namespace
