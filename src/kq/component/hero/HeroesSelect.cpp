/*
 * Shows a team and turns taps into changes of it. A tap on a hero or a slot leads to set, which in
 * this class only sends a request; the view changes when the player's record does, and update then
 * reads team and heroes again. Everything drawn comes from the copies that update keeps, shown and
 * offered. The selected place decides where the next hero goes and whose bonuses are listed.
 * Derived classes replace the source of the team and the way to change it, and call update
 * themselves.
 */
#include "kq/component/hero/HeroesSelect.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroRelationsLayer.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/dm/GroupsDM.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/PopUp.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Globals.h"
#include "kq/util/Time.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/RichText.h"
#include "engine/Text.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using engine::control;
using engine::Widget;

namespace {

constexpr const char* layout = "HeroesMainUI_New";

int lordLevel()
{
	return InteractUser::getInstance().record().level;
}

// The number of a slot in the names of its controls: 1 for the main hero.
std::string numberOf(const TeamSlot& slot)
{
	return std::to_string(slot.partner + 1);
}

// The formation as a dialog.
class FormationLayer : public PopUp {
public:
	explicit FormationLayer(TeamFight fight) : PopUp("HeroesMainUI_Formation", "Panel_Formation", "T_Btn_Cancel")
	{
		Unit::showIn(control("Panel_HeroesUI"), engine::make<HeroesSelect>(std::move(fight)));
	}
};

} // namespace

HeroesSelect::HeroesSelect(TeamFight given)
    : UnitLayout(layout, "HeroesUI_New"), fight(std::move(given)), selected(fight.place)
{
	for (const TeamSlot& slot : teamSlots) {
		connect(slot);
	}
	for (int place = 1; place <= std::ssize(shown.places); ++place) {
		onRelease(placePanel(place), ClickSound::None, [this, place] { selectPlace(place); });
	}
	control("Btn_Fetter").setVisible(!globals().SKIP_RELATIONCS);
	// The dialog is made at the tap and therefore gets the team as it is shown then.
	onRelease("Btn_Fetter", [this] { windows::open(engine::make<HeroRelationsLayer>(shown), windows::Tips); });
	// The button is visible only if there is a function to call, as its handler calls it without a
	// check.
	control("T_Btn_Fight").setVisible(fight.onFight != nullptr);
	onRelease("T_Btn_Fight", [this] { fight.onFight(); });
	control("Panel_Cooldown").setVisible(fight.cooldown != nullptr);
	if (fight.cooldown) {
		every(1, [this] { showCooldown(); });
		// The timer first fires after a second; until then the layout's own text would stay.
		showCooldown();
	}
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { update(); });
}

// Derived classes know their team only after the constructor, and their screens may add a button.
void HeroesSelect::onEnter()
{
	constexpr const char* buttonRow[] = {"T_Btn_Fight", "Panel_Cooldown", "Bnt_Yes"};
	// One visible control is enough to keep the row free for buttons.
	if (std::ranges::none_of(buttonRow, [this](const char* name) { return control(name).isVisible(); })) {
		useButtonRow();
	}
	selectPlace(selected);
	// The list's count and its cells come from offered, so update has to run before fill. It also
	// draws the bonuses again, which selectPlace could only take from the team known before.
	update();
	list.fill(control<engine::ScrollView>("T_FormationContainer"),
	          {static_cast<int>(offered.size()), "ItemUnitUI_Hero", "Panel_Item",
	           [this](Widget& cell, int key) { showHero(cell, key); }},
	          4, {.marginX = 4, .marginY = 4, .spaceX = 6, .spaceY = 6});
}

LineUp HeroesSelect::team() const
{
	return InteractUser::getInstance().getLineUp();
}

std::vector<HeroPtr> HeroesSelect::heroes() const
{
	return InteractUser::getInstance().getHeroesByorder().owned;
}

void HeroesSelect::set(const TeamSlot& slot, const HeroPtr& hero)
{
	InteractHero& family = InteractHero::getInstance();
	if (slot.partner == 0) {
		// Main heroes are sent by heroIndex but partners by id, and 0 empties the slot in both
		// cases. The shown team isn't touched here.
		ask(family.updateUsedHero(slot.place, hero ? hero->heroIndex : 0), nullptr);
	} else {
		ask(family.handleAffiliateHeros(slot.place, slot.partner, hero ? hero->id : 0), nullptr);
	}
}

void HeroesSelect::useButtonRow()
{
	Widget& heroes = control("T_FormationContainer");
	const double bottom = control("Panel_Cooldown").position().y;
	// The list reaches down to where the cooldown panel stands, and its upper edge stays. From y
	// 120 with height 400 and a panel at y 20, more is 100, which gives y 20 and height 500.
	const double more = heroes.position().y - bottom;
	heroes.setContentSize({heroes.contentSize().width, heroes.contentSize().height + more});
	heroes.setPosition({heroes.position().x, bottom});
}

Widget& HeroesSelect::placePanel(int place)
{
	return control("Panel_FomationChoose_" + std::to_string(place));
}

void HeroesSelect::connect(const TeamSlot& slot)
{
	const std::string button = "T_Btn_HeroFightUnit_";
	// The guide key has the place and then the slot's number, while the control's name has only
	// the latter, since it is searched within its place. The main hero of place 2 has a key that
	// ends in "_21" and a button that ends in "_1".
	const std::string key = std::string(layout) + "+" + button + std::to_string(slot.place) + numberOf(slot);
	Widget& place = placePanel(slot.place);
	onRelease(engine::control(place, button + numberOf(slot)), {ClickSound::None, key}, [this, slot] {
		// The place is selected even if the slot is locked or gets emptied, so the next chosen
		// hero is meant for this place.
		selectPlace(slot.place);
		tapSlot(slot);
	});
	engine::control(place, "T_Text_Lock_" + numberOf(slot)).setText(LocaleGlobal::levelUnlock(slot.requiredLevel()));
}

void HeroesSelect::selectPlace(int place)
{
	selected = place;
	for (int each = 1; each <= std::ssize(shown.places); ++each) {
		engine::control(placePanel(each), "T_Image_MarkLight").setVisible(each == selected);
	}
	// The bonuses belong to the selected place, so they have to follow each selection.
	showBonuses();
}

void HeroesSelect::tapSlot(const TeamSlot& slot)
{
	if (shown.at(slot)) {
		set(slot, nullptr);
	} else {
		const int required = slot.requiredLevel();
		// An empty slot asks for a hero if the lord's level opens it, and otherwise names the
		// level that does.
		showCommonTip(required <= lordLevel() ? LocaleGlobal::CHOOSEHEROFROMLIST : LocaleGlobal::levelUnlock(required));
	}
}

void HeroesSelect::choose(const HeroPtr& hero)
{
	// The slots are collected before the first change, because set may be overridden and may
	// change the team while the loop runs.
	const std::vector<TeamSlot> taken = shown.slotsOf(hero->id);
	for (const TeamSlot& slot : taken) {
		set(slot, nullptr);
	}
	// A hero who was in the team is only taken out. Going on would put him back with the same tap.
	if (!taken.empty()) {
		return;
	}
	SoundManager::getInstance().playEffect("p2_" + hero->skeleton());
	// The search starts from the selected place and takes the lord's level into account, so that
	// locked slots aren't filled.
	if (const auto free = shown.freeSlot(selected, lordLevel())) {
		set(*free, hero);
	} else {
		showCommonTip(LocaleGlobal::MAXHEROESSELECT);
	}
}

void HeroesSelect::update()
{
	// Both copies have to be renewed first: the slots, values, bonuses and marks below are drawn
	// from them.
	shown = team();
	offered = heroes();
	for (const TeamSlot& slot : teamSlots) {
		showSlot(slot);
	}
	for (int place = 1; place <= std::ssize(shown.places); ++place) {
		engine::control(placePanel(place), "T_Text_Combat")
		    .setText(engine::numberText(LineUp::shownValue(shown.places[place - 1])));
	}
	showBonuses();
	list.updateUnits(static_cast<int>(offered.size()));
	// The fourth panel isn't a place of the team. It shows the fight value of all places together.
	engine::control(control("Panel_FomationChoose_4"), "T_Text_Combat")
	    .setText(engine::numberText(RoleProp::getPropretiesVOByUsedHeros(shown).fightValue));
}

void HeroesSelect::showSlot(const TeamSlot& slot)
{
	Widget& place = placePanel(slot.place);
	// Completes a control's name with the slot's number: "T_Text_Name_" becomes "T_Text_Name_3"
	// for the second partner.
	const auto part = [&](const char* name) -> Widget& { return engine::control(place, name + numberOf(slot)); };
	const HeroPtr& hero = shown.at(slot);
	part("T_Text_Name_").setVisible(hero != nullptr);
	// The old card has to go in any case, whether the slot is now empty or gets another hero.
	part("T_Panel_HeroContainer_").removeAllChildren();
	if (hero) {
		Unit::showIn(part("T_Panel_HeroContainer_"), LevelHeroDMUnit::create(*hero));
		showHeroName(part("T_Text_Name_"), *hero);
	}
	// An empty slot shows either the plus or the lock. An occupied one shows neither, even if its
	// level isn't reached, but its button is then grey.
	const bool isOpen = slot.requiredLevel() <= lordLevel();
	part("T_Btn_HeroFightUnit_").setBright(isOpen);
	engine::control(part("Panel_Hero_"), "T_Image_Add").setVisible(isOpen && !hero);
	part("T_Image_Lock_").setVisible(!isOpen && !hero);
	part("T_Text_Lock_").setVisible(!isOpen && !hero);
}

void HeroesSelect::showBonuses()
{
	// The same switch hides the button for relations. Both ways write into the same rows of text.
	globals().SKIP_RELATIONCS ? showPartners() : showCombinations();
}

// How much each partner of the selected place strengthens its main hero.
void HeroesSelect::showPartners()
{
	const LineUp::Place& place = shown.places[selected - 1];
	const auto& partners = place.partners;
	const auto row = [this](int number) -> engine::RichText& {
		return control<engine::RichText>("T_Text_Attribute_" + std::to_string(number));
	};
	// The first row is a heading, so partner 1 is in row 2, and so on.
	row(1).setText(LocaleGlobal::PARTNERHELP);
	for (int number = 1; number <= std::ssize(partners); ++number) {
		engine::RichText& text = row(number + 1);
		const HeroPtr& partner = partners[number - 1];
		// A partner strengthens only an existing main hero. Otherwise the row is emptied, so that
		// nothing remains from the place selected before.
		const bool helps = place.main && partner;
		text.setText(helps ? LocaleGlobal::PARTNERBONUS(partner->name()) : "");
		if (helps) {
			// Rounded down, so the text doesn't promise too much: a bonus of 0.129 is shown as
			// 12%.
			const double percent = std::floor(100 * LineUp::partnerBonus(place, *partner));
			text.append({.text = engine::numberText(percent) + "%", .color = Colors::ColorGreen});
		}
	}
}

// What the selected place gains if its heroes have something in common. The largest bonuses come first.
void HeroesSelect::showCombinations()
{
	const std::vector<double> bonuses = Utils::getHeroGroupByIndex(shown.places[selected - 1]);
	const auto& groups = PubModel::getInstance().getAllGroups();
	std::vector<int> order(bonuses.size());
	std::iota(order.begin(), order.end(), 0);
	// Sorts the indexes and leaves the bonuses alone, since an index also leads to its group.
	// Equal bonuses keep the order of the groups: 0, 30, 0, 50 gives the indexes 3, 1, 0, 2.
	std::ranges::stable_sort(order, std::greater(), [&bonuses](int group) { return bonuses[group]; });
	int row = 0;
	for (const int each : order) {
		// Groups are numbered from 1, bonuses from 0.
		const auto group = groups[each + 1];
		const bool holds = bonuses[each] > 0;
		auto& text = control<engine::RichText>("T_Text_Attribute_" + std::to_string(++row));
		text.setText(LocaleGlobal::GroupDes + LocaleGlobal::getGroupName(group->em_group) + LocaleGlobal::lord + "," +
		             LocaleGlobal::getPropertyName(group->em_propType) + "+");
		// A combination that holds shows its actual bonus in green; one that doesn't shows in grey
		// the value that the group offers.
		text.append({.text = engine::numberText(holds ? bonuses[each] : group->value),
		             .color = holds ? Colors::ColorGreen : Colors::ColorGrey});
	}
}

void HeroesSelect::showHero(Widget& cell, int key)
{
	const HeroPtr& hero = offered[key - 1];
	fillHeroCell(cell, *hero);
	Unit::setMark(cell, shown.contains(hero->id));
	// The handler keeps its own copy of the pointer, so it still means this hero after update has
	// replaced offered.
	onRelease(cell, {ClickSound::Button, heroGuideKey("HeroesMainUI_New+T_Select", *hero)},
	          [this, hero] { choose(hero); });
}

void HeroesSelect::showCooldown()
{
	const int seconds = fight.cooldown();
	// The time and the picture take turns: at 0 seconds or less the time disappears and the
	// picture is shown.
	control("T_Text_Time").setVisible(seconds > 0);
	control("T_Text_Time").setText(Utils::formatTime(seconds).all());
	control("T_Image_61").setVisible(seconds <= 0);
}

void openFormation(engine::Node& screen, TeamFight fight)
{
	constexpr int dialogs = 100;
	screen.addChild(engine::make<FormationLayer>(std::move(fight)), dialogs);
}
