/*
 * Two pop-ups let the player edit one tour team, one for its heroes and one for its beauties. Both
 * copy the team with the given number, ask the other teams who is still free, and write each
 * choice straight into the copy. Confirming sends this copy as an event and then closes the
 * pop-up. Places and team numbers count from 1, and an id of 0 marks an empty place.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/HeroesSelect.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/tours/TourTeam.h"
#include "kq/util/EventManager.h"

#include <algorithm>
#include <iterator>

using engine::Value;
using engine::Widget;

// The players fill a tour team with heroes and beauties who don't travel with another one. They edit a copy of the
// team, and its owner receives it when they confirm.
namespace {

// The position of an id in a list, from 1. 0 if it isn't there.
int placeOf(const Value& ids, int id)
{
	const auto all = ids.items();
	// In a list of 7, 0 and 9, the id 9 gives 3. The id 0 gives 2, the first free place, and
	// choose() relies on that.
	const auto found = std::ranges::find(all, Value(id));
	return found == all.end() ? 0 : static_cast<int>(found - all.begin()) + 1;
}

bool hasHero(const SearchTeamVO& team, int id)
{
	// A hero who travels as a partner is taken just as much as one in a main place.
	return placeOf(team.battleMainHeroes, id) || placeOf(team.battleAffilicateHeroes, id);
}

bool hasBeauty(const SearchTeamVO& team, int id)
{
	return placeOf(team.battleBeautys, id) > 0;
}

bool isInOtherTeam(const TourTeams& teams, int number, int id, bool (*has)(const SearchTeamVO& team, int id))
{
	// The team being edited is left out, so its own members stay in the list and can be taken out
	// again.
	return std::ranges::any_of(teams, [&](const auto& team) { return team->teamIndex != number && has(*team, id); });
}

class TourFormation : public HeroesSelect {
public:
	// The number counts from 1, so team 1 is teams[0]. at() throws if there is no such team.
	TourFormation(int number, const TourTeams& teams)
	    : edited(std::make_shared<SearchTeamVO>(*teams.at(number - 1))), number(number), teams(teams)
	{
	}

	const Found<SearchTeamVO> edited;

private:
	LineUp team() const override { return lineUpOf(*edited); }

	std::vector<HeroPtr> heroes() const override
	{
		std::vector<HeroPtr> free;
		for (const auto& [index, hero] : InteractUser::getInstance().getAllLevelHeroDMs().owned) {
			if (!isInOtherTeam(teams, number, hero->id, hasHero)) {
				free.push_back(hero);
			}
		}
		return free;
	}

	void set(const TeamSlot& slot, const HeroPtr& hero) override
	{
		// Without a hero, 0 is written and the place becomes empty.
		const int id = hero ? hero->id : 0;
		// Partner 0 stands for the main place itself. The partners of all places share one list,
		// where partnerNumber() gives the position. lineUpOf() reads them back in the same way, so
		// both have to change together.
		if (slot.partner == 0) {
			edited->battleMainHeroes.set(slot.place, id);
		} else {
			edited->battleAffilicateHeroes.set(slot.partnerNumber(), id);
		}
		update();
	}

	const int number;
	const TourTeams teams;
};

class ExploreHeroesSelect : public PopUp {
public:
	ExploreHeroesSelect(int number, const TourTeams& teams)
	    : PopUp("HeroesMainUI_Formation", "Panel_Formation", "T_Btn_Cancel")
	{
		const auto formation = engine::make<TourFormation>(number, teams);
		Unit::showIn(control("Panel_HeroesUI"), formation);
		control("Bnt_Yes").setVisible(true);
		// The handler shares the formation's copy, so the event carries the choices as they are
		// when the button is released.
		onRelease("Bnt_Yes", [this, edited = formation->edited] {
			EventManager::getInstance().dispatchEvent(
			    {EventManager::EXPLORE_HEROES_SELECT, {{"searchTeamVO", edited}}});
			Close();
		});
	}
};

class ExploreBeautySelect : public PopUp {
public:
	ExploreBeautySelect(int number, const TourTeams& teams);

private:
	void choose(Widget& cell, int id);

	const Found<SearchTeamVO> edited;
	ScrollViewAsync list;
};

ExploreBeautySelect::ExploreBeautySelect(int number, const TourTeams& teams)
    : PopUp("ExploreUIMain_Beauty", "Panel_ExploreUIMainBeauty", "T_Btn_Back"),
      edited(std::make_shared<SearchTeamVO>(*teams.at(number - 1)))
{
	std::vector<BeautyPtr> free;
	std::ranges::copy_if(InteractUser::getInstance().getAllLevelBeautyDMs(), std::back_inserter(free),
	                     [&](const BeautyPtr& beauty) {
		                     return beauty->isCalled && !isInOtherTeam(teams, number, beauty->id, hasBeauty);
	                     });
	// Keys count from 1, the list from 0. The lambda holds its own copy of the list and so doesn't
	// depend on the constructor's local one.
	const auto show = [this, free](Widget& cell, int key) {
		const BeautyPtr& beauty = free[key - 1];
		fillBeautyCell(cell, *beauty);
		Unit::setMark(cell, hasBeauty(*edited, beauty->id));
		onRelease(cell, {ClickSound::Button, "EnchantressUI_Lingering+T_Btn_Enchantress+" + std::to_string(key)},
		          [this, &cell, id = beauty->id] { choose(cell, id); });
	};
	list.fill(control<engine::ScrollView>("T_HeroList_Container"),
	          {static_cast<int>(free.size()), "ItemUnitUI_Hero", "Panel_Item", show}, ScrollViewAsync::asManyAsFit,
	          {.marginX = 6, .marginY = 6, .spaceX = 12, .spaceY = 12});
	onRelease("T_Btn_Commit", {ClickSound::Button, "EnchantressUI_Lingering+T_Btn_OK"}, [this] {
		EventManager::getInstance().dispatchEvent({EventManager::EXPLORE_BEAUTY_SELECT, {{"searchTeamVO", edited}}});
		Close();
	});
}

// Who joins takes the first free place. A full team stays as it is.
void ExploreBeautySelect::choose(Widget& cell, int id)
{
	Value& places = edited->battleBeautys;
	// With places 7, 0 and 9, choosing 7 frees place 1, and the others don't move up. Choosing 4
	// next puts it into place 1, and 5 then goes to place 2. The place matters, as the beauty in
	// place 1 gives the team its name in nameOf().
	if (const int own = placeOf(places, id)) {
		places.set(own, 0);
	} else if (const int free = placeOf(places, 0)) {
		places.set(free, id);
	}
	// The mark is read from the team again, so a beauty who found no free place stays unmarked.
	Unit::setMark(cell, hasBeauty(*edited, id));
}

// Two teams of the player, of whom the first one has a beauty and two heroes already.
TourTeams exampleTeams()
{
	const InteractUser& player = InteractUser::getInstance();
	TourTeams teams;
	for (int number = 1; number <= 2; ++number) {
		teams.push_back(std::make_shared<SearchTeamVO>(Value::record({{"teamIndex", number}})));
	}
	if (const auto& beauties = player.getAllLevelBeautyDMs(); !beauties.empty()) {
		teams[0]->battleBeautys.set(1, beauties[0]->id);
	}
	for (int place = 1; const HeroPtr& hero : player.getLineUp().mainHeroes()) {
		// The comparison serves as the index: places 1 and 2 go to teams[0], and place 3 goes to
		// teams[1], where it is still place 3.
		teams[place > 2]->battleMainHeroes.set(place, hero->id);
		++place;
	}
	return teams;
}

// The function exampleTeams is handed over uncalled. These objects are built while the program
// starts, which is too early to ask for the player's heroes.
const ScreenEntry<ExploreHeroesSelect, int, TourTeams> heroes("ExploreHeroesSelect", 1, exampleTeams);
const ScreenEntry<ExploreBeautySelect, int, TourTeams> beauties("ExploreBeautySelect", 1, exampleTeams);

} // namespace
