/*
 * Fills the hero slots of a team on a screen, for the player's own battle team or for another
 * player's. Slot finds the controls of a place by their numbered names and draws a hero or an
 * empty card. showBattleTeam() installs the taps and a listener once and leaves redrawing to
 * refresh(); showOtherTeam() draws from the lists it is given.
 */
#include "kq/component/hero/TeamSlots.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/hub/Colors.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Actions.h"

using engine::control;
using engine::Node;
using engine::Widget;

namespace {

// The controls of one slot.
struct Slot {
	Slot(Node& screen, int place, const char* ending = "")
	    : number(std::to_string(place) + ending), button(control(screen, "T_Btn_Empty_" + number)),
	      card(control(screen, "T_Panel_HeroContainer_" + number)), name(control(screen, "Text_MyTeam_" + number))
	{
	}

	void show(const HeroPtr& hero, const std::map<int, int>& stars)
	{
		card.removeAllChildren();
		name.setText("");
		if (hero) {
			const auto own = stars.find(hero->id);
			Unit::showIn(card, LevelHeroDMUnit::create(*hero, own == stars.end() ? 0 : own->second));
			showHeroName(name, *hero);
		}
	}

	// Must stay the first member: members are initialized in the order of their declaration, and
	// the three below need it to find their controls.
	const std::string number;
	Widget& button;
	Widget& card;
	Widget& name;
};

void refresh(Node& screen)
{
	const InteractUser& player = InteractUser::getInstance();
	const LineUp& team = player.getLineUp();
	for (int place = 1; place <= std::ssize(team.places); ++place) {
		const HeroPtr& hero = team.at({place});
		const int required = TeamSlot{place}.requiredLevel();
		const bool isOpen = player.record().level >= required;
		Slot slot(screen, place);
		slot.show(hero, player.getHeroStarsInfo());
		slot.button.setEnabled(isOpen);
		Widget& panel = control(screen, "Panel_Hero_" + slot.number);
		// A hero in a place that is still locked stays visible with neither sign; only the button
		// is off.
		control(panel, "Add").setVisible(isOpen && !hero);
		control(panel, "Image_Lock").setVisible(!isOpen && !hero);
		if (!isOpen && !hero) {
			// Must follow slot.show(), which clears the name.
			slot.name.setText(LocaleGlobal::levelUnlock(required));
			slot.name.setTextColor(Colors::ColorGrey);
		}
	}
}

} // namespace

void showBattleTeam(Node& screen, TeamFight fight)
{
	for (int place = 1; place <= std::ssize(LineUp().places); ++place) {
		// The handler copies fight, so each button keeps its own place.
		fight.place = place;
		ScreenBase::onRelease(Slot(screen, place).button, [&screen, fight] { openFormation(screen, fight); });
		Widget& add = control(control(screen, "Panel_Hero_" + std::to_string(place)), "Add");
		// Started here and not in refresh(), or each change of the record would start another
		// animation.
		add.run(engine::forever(engine::sequence(engine::fadeTo(0.6, 100), engine::fadeTo(0.6, 255))));
	}
	// Tied to the life of the screen, because the callback refers to it.
	InteractUser::getInstance().addEventListener(
	    InteractUser::RECORD_CHANGED, [&screen] { refresh(screen); }, screen.life());
	refresh(screen);
}

void showOtherTeam(Node& screen, const std::vector<HeroPtr>& heroes, const std::map<int, int>& stars,
                   std::function<void(int place)> onTap)
{
	for (int place = 1; place <= std::ssize(LineUp().places); ++place) {
		Slot slot(screen, place, "_P");
		const bool isTaken = place <= std::ssize(heroes);
		// A list shorter than the team leaves the remaining slots empty.
		slot.show(isTaken ? heroes[place - 1] : nullptr, stars);
		slot.button.setEnabled(isTaken);
		ScreenBase::onRelease(slot.button, [onTap, place] { onTap(place); });
	}
}
