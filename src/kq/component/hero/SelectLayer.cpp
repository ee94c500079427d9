/*
 * Offers heroes, equipment and treasures in tabbed lists and sends the player's choice as an
 * event. The table of purposes decides which tabs appear, how many things may be chosen and which
 * heroes suit. The constructor collects the things by kind, takes over earlier choices and sets up
 * the tabs; show() fills the list, a tap goes through choose(), and send() reports the result and
 * closes the screen. The selection holds one kind at a time, selectedKind, while shown is the kind
 * of the open tab.
 */
#include "kq/component/hero/SelectLayer.h"

#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/list/ScrollViewEx.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/rules/Quality.h"
#include "kq/vo/LineUp.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMSelectType.h"
#include "vtk/packed/Item.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <utility>

using engine::Value;
using engine::Widget;

namespace {

// The values index both kinds and Selection::things, so the order here and in kinds must be the
// same.
enum Kind { Heroes, Equips, Cimelias };

constexpr struct {
	const char* name;
	const char* tab;
	const char* container;
} kinds[] = {{"HEROESSELECTED", "T_BtnHeroes", "T_HeroContainer"},
             {"EQUIPSELECTED", "T_BtnEquip", "T_SoulContainer"},
             {"CIMELIASELECTED", "T_BtnCilemia", "T_CilemiaContainer"}};

struct Thing {
	Value thing;
	// Callers name things by this: for heroes it is the key in the owned ones, for equipment the
	// slot, for treasures the index.
	int number; // in its collection
	ItemVO item;
};

// What players choose things for, and which ones suit.
struct Purpose {
	int em_selectType;
	std::vector<Kind> kinds; // The first one is shown first.
	std::size_t limit;
	// Null if the purpose offers no heroes; findHeroes() then collects none.
	bool (*suits)(const LevelHeroDM& hero) = nullptr;
};

bool isAny(const LevelHeroDM&)
{
	return true;
}

// Nothing has been spent on the hero.
bool canDecompose(const LevelHeroDM& hero)
{
	// White heroes are left out, and so are those whose quality differs from the one in their
	// basic data.
	return hero.qualityLevel != EMHeroQuality::WHITE && hero.heroDM->info->quality == hero.qualityLevel;
}

bool canBeReborn(const LevelHeroDM& hero)
{
	return Utils::compHeroQuality(hero.qualityLevel, EMHeroQuality::GREEN) > 0 && hero.level > 1;
}

bool isNoMainHero(const LevelHeroDM& hero)
{
	const auto team = InteractUser::getInstance().getLineUp().mainHeroes();
	return std::ranges::none_of(team, [&hero](const HeroPtr& each) { return each->id == hero.id; });
}

bool isNotInTeam(const LevelHeroDM& hero)
{
	return !InteractUser::getInstance().getLineUp().contains(hero.id);
}

const Purpose purposes[] = {
    {EMSelectType::STRENGTH_HERO, {Heroes}, 5, isAny},
    {EMSelectType::DECOMPOSE_HERO, {Heroes, Equips}, 5, canDecompose},
    {EMSelectType::DECOMPOSE_EQUIP, {Equips, Heroes}, 5, canDecompose},
    {EMSelectType::REBORN_HERO, {Heroes}, 1, canBeReborn},
    {EMSelectType::FORMATION_HERO, {Heroes}, 1, isNoMainHero},
    {EMSelectType::FRIENDSHIP_HERO, {Heroes}, 1, isNotInTeam},
    {EMSelectType::FORMATION_CIMELIA, {Cimelias}, 1},
};

bool has(const Value& numbers, int number)
{
	return std::ranges::count(numbers.items(), Value(number)) > 0;
}

class Selection : public SelectLayer {
public:
	Selection(const Purpose& purpose, const Value& chosen, const Value& spared);

private:
	void findHeroes(const Value& chosen, const Value& spared);
	void findEquips();
	void findCimelias(const Value& chosen);

	void show(Kind kind);
	void showThing(Widget& cell, const Thing& thing);
	void choose(const Thing& thing);
	void arrange();
	void send();

	bool isSelected(const Thing& thing) const;

	// Refers to an entry of the static table purposes, so it outlives the screen.
	const Purpose& purpose;
	std::vector<Thing> things[std::size(kinds)];
	std::vector<Thing> selected;
	Kind selectedKind;
	Kind shown = Heroes;
	bool sortsByLevel = true;
	Tabs tabs;
	ScrollViewEx list;
};

Selection::Selection(const Purpose& purpose, const Value& chosen, const Value& spared)
    : purpose(purpose), selectedKind(purpose.kinds.front())
{
	addLayout("AddItems");
	findHeroes(chosen, spared);
	findEquips();
	findCimelias(chosen);
	// Earlier choices are looked up only in the purpose's first kind. This needs the filled lists,
	// and the tabs below need the selection for its marks.
	std::ranges::copy_if(things[selectedKind], std::back_inserter(selected),
	                     [&chosen](const Thing& thing) { return has(chosen, thing.number); });
	for (const auto& kind : kinds) {
		control(kind.tab).setVisible(false);
		control(kind.container).setVisible(false);
	}
	std::vector<Tab> offered;
	for (const Kind kind : purpose.kinds) {
		control(kinds[kind].tab).setVisible(true);
		offered.push_back(
		    {.button = kinds[kind].tab, .panel = kinds[kind].container, .show = [this, kind] { show(kind); }});
	}
	tabs.init(*this, std::move(offered));
	onRelease("T_BtnArange", {ClickSound::Button, "AddItems+T_T_BtnArange"}, [this] { arrange(); });
	onRelease("T_BtnSell", {ClickSound::Button, "AddItems+T_BtnSell"}, [this] { send(); });
	onRelease("T_Btn_Cancel", ClickSound::Close, [this] { removeFromParent(); });
}

// Chosen heroes come first if they would not suit otherwise.
void Selection::findHeroes(const Value& chosen, const Value& spared)
{
	if (!purpose.suits) {
		return;
	}
	// Two passes put the unsuitable but chosen heroes first. For FORMATION_HERO, say main hero 7
	// is chosen: he fails isNoMainHero(), so the first pass adds him, and the second adds those
	// who suit. A spared hero is left out of both, even if he is chosen.
	for (const bool suits : {false, true}) {
		for (const auto& [number, hero] : InteractUser::getInstance().getAllLevelHeroDMs().owned) {
			if (!has(spared, number) && purpose.suits(*hero) == suits && (suits || has(chosen, number))) {
				const packed::Item item{.em_properties = EMProperties::HERO,
				                        .id = hero->id,
				                        .quality = hero->qualityLevel,
				                        .exp = hero->exp};
				things[Heroes].push_back({hero, number, ItemVO(item)});
			}
		}
	}
}

void Selection::findEquips()
{
	for (const auto& [slot, equip] : InteractUser::getInstance().getItems().equips) {
		const packed::Item item{
		    .em_properties = EMProperties::EQUIP, .id = equip->id, .level = equip->level, .quality = equip->quality};
		things[Equips].push_back({equip, slot, ItemVO(item)});
	}
}

// Besides those in the bag, the chosen one, which the lord wears.
void Selection::findCimelias(const Value& chosen)
{
	const InteractUser& player = InteractUser::getInstance();
	// A copy, because a worn treasure may be added to it.
	std::vector<CimeliaPtr> cimelias = player.getCimelias();
	std::ranges::copy_if(player.getUsedCimelias(), std::back_inserter(cimelias),
	                     [&chosen](const CimeliaPtr& cimelia) { return has(chosen, cimelia->index); });
	for (const CimeliaPtr& cimelia : cimelias) {
		if (cimelia->id != PubDesignGlobal::CIMELIA_JUNK_ID && cimelia->id != PubDesignGlobal::CIMELIA_EXP_ID) {
			const packed::Item item{.em_properties = EMProperties::CIMELIA, .id = cimelia->id, .exp = cimelia->exp};
			things[Cimelias].push_back({cimelia, cimelia->index, ItemVO(item)});
		}
	}
}

bool Selection::isSelected(const Thing& thing) const
{
	// Compares the things themselves, not their positions, so marks stay right after arrange() has
	// reordered the heroes.
	return std::ranges::count(selected, thing.thing, &Thing::thing) > 0;
}

void Selection::show(Kind kind)
{
	// Must come before fill(), as both callbacks read things[shown]. Their keys count from 1, the
	// vector from 0.
	shown = kind;
	const auto create = [this](int key) {
		return engine::make<ItemDrop>(things[shown][key - 1].item, ItemLook{.isShowLevel = true, .canclick = false});
	};
	list.fill(control<engine::ScrollView>(kinds[kind].container),
	          {static_cast<int>(things[kind].size()), create,
	           [this](Widget& cell, int key) { showThing(cell, things[shown][key - 1]); }},
	          ScrollViewAsync::asManyAsFit, {.marginX = 18, .marginY = 6, .spaceX = 10, .spaceY = 10});
}

void Selection::showThing(Widget& cell, const Thing& thing)
{
	Unit::setMark(cell, isSelected(thing));
	// The handler keeps its own copy, since arrange() can move another thing to the referenced
	// place.
	onRelease(cell, {ClickSound::Button, "AddItems+T_BtnChoose+1"}, [this, thing] { choose(thing); });
}

void Selection::choose(const Thing& thing)
{
	// A tap on a thing of another kind starts over: with five heroes chosen, the first tap on a
	// piece of equipment drops them. Merely opening the other tab keeps them.
	if (std::exchange(selectedKind, shown) != shown) {
		selected.clear();
	}
	if (isSelected(thing)) {
		std::erase_if(selected, [&thing](const Thing& each) { return each.thing == thing.thing; });
	} else if (shown == Heroes && purpose.limit == 1) {
		// With a limit of 1, another hero replaces the chosen one. Otherwise a full selection
		// ignores further things until one is tapped off.
		selected = {thing};
	} else if (selected.size() < purpose.limit) {
		selected.push_back(thing);
	}
	list.updateUnits();
}

// Each tap sorts the heroes in the other way: by their levels, or first by their qualities.
void Selection::arrange()
{
	// The flag flips once per tap, when the lambda is made, not per comparison. The first tap
	// sorts by level, so level 40 of quality 2 precedes level 10 of quality 3; the second tap
	// reverses these two. Ties go to the higher number.
	const auto key = [byLevel = std::exchange(sortsByLevel, !sortsByLevel)](const Thing& thing) {
		const auto hero = thing.thing.as<LevelHeroDM>();
		return std::tuple(byLevel ? 0 : hero->qualityLevel, hero->level, thing.number);
	};
	std::ranges::stable_sort(things[Heroes], std::greater(), key);
	show(shown);
}

void Selection::send()
{
	Value heroes = Value::list();
	for (const Thing& thing : selected) {
		heroes.append(thing.thing);
	}
	// Names the kind of the selection, which differs from the open tab if the player has only
	// looked at that one.
	const std::string currentselect = std::to_string(purpose.em_selectType) + kinds[selectedKind].name;
	dispatchEvent({PROPS_SELECTED, {{"currentselect", currentselect}, {"heroes", heroes}}});
	// Comes last, as it may release the screen that dispatches the event.
	removeFromParent();
}

} // namespace

std::shared_ptr<SelectLayer> SelectLayer::create(int em_selectType, const Value& chosen, const Value& spared)
{
	const auto* const purpose = std::ranges::find(purposes, em_selectType, &Purpose::em_selectType);
	// An unknown purpose gives null, so callers must check the result.
	return purpose == std::end(purposes) ? nullptr : engine::make<Selection>(*purpose, chosen, spared);
}
