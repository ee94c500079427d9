#pragma once

#include "kq/component/frame/UnitLayout.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/vo/LineUp.h"

#include <functional>
#include <vector>

// A fight for which players arrange their team.
struct TeamFight {
	// Starts the fight. Without it, the formation has no fight button.
	std::function<void()> onFight = nullptr;
	// The seconds until the fight is possible again, for fights that have to cool down.
	std::function<int()> cooldown = nullptr;
	// The place of the team that is selected at first.
	int place = 1;
};

// The formation of the battle team: three places, each for a main hero and up to three partners, and all heroes to
// choose from. A tap on a hero puts him into the selected place, or takes him out of the team.
//
//	Unit::showIn(control("Panel_ToPlay"), make<HeroesSelect>());
//
// To arrange another team, derive from this class.
class HeroesSelect : public UnitLayout {
public:
	explicit HeroesSelect(TeamFight fight = {});

protected:
	virtual LineUp team() const;
	// The heroes to choose from.
	virtual std::vector<HeroPtr> heroes() const;
	// Puts a hero into a slot, or empties it if there is none.
	virtual void set(const TeamSlot& slot, const HeroPtr& hero);
	// Takes the slot's hero out of the team, or tells how to fill an empty slot.
	virtual void tapSlot(const TeamSlot& slot);

	// Shows the team after a change. The battle team is followed without a call.
	void update();

private:
	void onEnter() override;
	// Lets the list of heroes go down to the edge if there are no buttons below it.
	void useButtonRow();
	void connect(const TeamSlot& slot);
	engine::Widget& placePanel(int place);

	void selectPlace(int place);
	void choose(const HeroPtr& hero);

	void showSlot(const TeamSlot& slot);
	void showBonuses();
	void showPartners();
	void showCombinations();
	void showHero(engine::Widget& cell, int key);
	void showCooldown();

	const TeamFight fight;
	int selected;
	LineUp shown;
	std::vector<HeroPtr> offered;
	ScrollViewAsync list;
};

// Opens the battle team's formation as a dialog of this screen.
void openFormation(engine::Node& screen, TeamFight fight = {});
