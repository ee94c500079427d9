/*
 * Plays through arranging a team, where a place holds a main hero and his partners. Tests tap
 * heroes in the list or slots on the page, wait for the server's answer and then read the practice
 * player's usedHeroes and affiliateHeros. The same page is tried as a formation of its own, inside
 * a panel of another screen and behind the team shown before a fight. The last test leaves the
 * team and covers the layer for selecting heroes or equipment.
 */
#include "kq/component/hero/HeroesSelect.h"
#include "kq/component/hero/SelectLayer.h"
#include "kq/component/hero/TeamSlots.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/hero/HeroStylesLayer.h"
#include "tests/Play.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMSelectType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/Slot.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Json.h"
#include "engine/Layout.h"

namespace {

class Team : public Play {
protected:
	// Begins with an empty team.
	practice::Player& enter(const std::string& account)
	{
		play(account);
		practice::Player& player = server.player(account);
		player.usedHeroes = {{}, {}, {}};
		player.affiliateHeros = {};
		// The list is emptied before it grows to nine entries, because resizing alone would keep
		// the partners the account came with.
		player.affiliateHeros.resize(9);
		wait(0.2);
		return player;
	}

	void openTeam(TeamFight fight = {})
	{
		openFormation(*engine::director().runningScene(), std::move(fight));
		wait(1);
	}

	// Taps a hero in the list.
	void choose(int heroId)
	{
		// The cells follow the order of the owned heroes, so a hero's position there is also the
		// index of his cell. The hero must be owned, and the order is read anew for each tap
		// because it may have changed.
		const auto& order = InteractUser::getInstance().getHeroesByorder().owned;
		const auto hero = std::ranges::find(order, heroId, [](const HeroPtr& each) { return each->id; });
		tapAt(control("T_FormationContainer").children().at(hero - order.begin())->worldBounds().centre());
		wait(0.2);
	}

	void tapSlot(const std::string& name)
	{
		tap(name);
		wait(0.2);
	}
};

} // namespace

TEST_F(Team, HeroesTakeTheSlotsThatAreOpen)
{
	practice::Player& player = enter("lv10");
	const int first = player.heroes[1]->id;
	const int second = player.heroes[2]->id;
	openTeam();
	choose(first);
	EXPECT_EQ(player.usedHeroes[1]->id, first);
	EXPECT_GT(std::stoi(text("Panel_FomationChoose_1/T_Text_Combat")), 0);
	// The first place has its main hero, and at level 10 no partner slot is open, so the second
	// hero finds no room.
	choose(second);
	EXPECT_EQ(toast(), LocaleGlobal::MAXHEROESSELECT) << "partners come later";
	tapSlot("Panel_FomationChoose_2");
	choose(second);
	EXPECT_EQ(player.usedHeroes[2]->id, 0) << "the second place is still locked";

	// At level 30 the same hero fits in as the first partner. The third hero is then turned away,
	// since the next partner slot is still closed.
	player.level = 30;
	wait(0.2);
	tapSlot("Panel_FomationChoose_1");
	choose(second);
	EXPECT_EQ(player.affiliateHeros[1]->id, second);
	EXPECT_EQ(text("Panel_FomationChoose_1/T_Text_Name_2"),
	          InteractUser::getInstance().getLevelHeroDMById(second)->name());
	choose(player.heroes[3]->id);
	EXPECT_EQ(player.affiliateHeros[2]->id, 0);
}

TEST_F(Team, ADoubleClickDoesNotSendTheChosenHeroAway)
{
	practice::Player& player = enter("lv30");
	openTeam();
	const int hero = InteractUser::getInstance().getHeroesByorder().owned.front()->id;
	choose(hero);
	// The chosen hero heads the list, so this tap hits him again. A tap on a chosen hero normally
	// sends him away, but one that follows so quickly has to be ignored.
	tapAtOnce(control("T_FormationContainer").children().front()->worldBounds().centre());
	wait(0.3);
	EXPECT_EQ(player.usedHeroes[1]->id, hero);
}

TEST_F(Team, HeroesLeaveByATapOnThemOrTheirSlot)
{
	practice::Player& player = enter("lv30");
	*player.usedHeroes[1] = *player.heroes[1];
	// Hero 2 becomes the partner of hero 1, while hero 3 gets the second place. So one tap in the
	// list removes a partner and the next a main hero.
	player.affiliateHeros[1]->id = player.heroes[2]->id;
	*player.usedHeroes[2] = *player.heroes[3];
	wait(0.2);
	openTeam();
	choose(player.heroes[2]->id);
	EXPECT_EQ(player.affiliateHeros[1]->id, 0);
	choose(player.heroes[3]->id);
	EXPECT_EQ(player.usedHeroes[2]->id, 0);
	tapSlot("Panel_FomationChoose_1/T_Btn_HeroFightUnit_1");
	EXPECT_EQ(player.usedHeroes[1]->id, 0);
	tapSlot("Panel_FomationChoose_1/T_Btn_HeroFightUnit_1");
	EXPECT_EQ(toast(), LocaleGlobal::CHOOSEHEROFROMLIST);
	tapSlot("Panel_FomationChoose_1/T_Btn_HeroFightUnit_3");
	EXPECT_EQ(toast(), LocaleGlobal::levelUnlock(45));
	// The two requests are for heroes 3 and 1. The partner left by another request, and the taps
	// on the empty and the locked slot sent none of this kind.
	EXPECT_EQ(server.asked("updateUsedHero"), 2) << "empty slots aren't emptied again";
}

// Relations and combinations have no effect in this edition, so the page doesn't promise them.
TEST_F(Team, TellsWhatPartnersBring)
{
	practice::Player& player = enter("lv30");
	*player.usedHeroes[1] = *player.heroes[1];
	player.affiliateHeros[1]->id = player.heroes[2]->id;
	wait(0.2);
	openTeam();
	// The key names the place first and the partner second. The hero is kept here because he
	// leaves the line-up for a while below.
	const HeroPtr partner = InteractUser::getInstance().getLineUp().at({1, 1});
	const auto value = [this] { return std::stod(text("Panel_FomationChoose_1/T_Text_Combat")); };
	const double together = value();
	player.affiliateHeros[1]->id = 0;
	wait(0.2);
	// The gain is worked out from the power with and without the partner, and the fraction is cut
	// off: 1105 against 1000 would give 10. The page must show the same whole number.
	const int percent = static_cast<int>(100 * (together / value() - 1));
	EXPECT_GT(percent, 0);
	// The partner has to return before his line on the page can be compared.
	player.affiliateHeros[1]->id = player.heroes[2]->id;
	wait(0.2);
	EXPECT_FALSE(shown("Btn_Fetter"));
	EXPECT_EQ(text("T_Text_Attribute_2"), partner->name() + "：主将战力+" + std::to_string(percent) + "%");
	*player.usedHeroes[1] = {};
	wait(0.2);
	EXPECT_EQ(text("T_Text_Attribute_2"), "") << "nobody is there whom he could help";
	tapSlot("Panel_FomationChoose_2");
	EXPECT_EQ(text("T_Text_Attribute_2"), "");
}

TEST_F(Team, CanBeArrangedInAPanelOfAnotherScreen)
{
	practice::Player& player = enter("lv30");
	const auto panel = engine::make<engine::Panel>();
	panel->setContentSize(engine::director().windowSize());
	HeroStylesLayer::fill(*panel);
	open(panel);
	wait(1);
	choose(player.heroes[1]->id);
	EXPECT_EQ(player.usedHeroes[1]->id, player.heroes[1]->id);
	tapSlot("Panel_FomationChoose_1/T_Btn_HeroFightUnit_1");
	EXPECT_EQ(player.usedHeroes[1]->id, 0);
	tapSlot("Panel_FomationChoose_1/T_Btn_HeroFightUnit_3");
	// In the formation above, the locked third slot answered with a toast and its level. Here the
	// tap becomes a request, and it is the only one of its name, as the main hero came and went by
	// another.
	EXPECT_EQ(server.asked("handleAffiliateHeros"), 1) << "the server decides about empty slots, too";
}

TEST_F(Team, ScreensBeforeAFightShowTheTeamAndOpenItsFormation)
{
	practice::Player& player = enter("lv12");
	int fights = 0;
	const auto screen = engine::layouts().build("Stage", *engine::readJson(R"({"name": "Stage", "children": [
		{"name": "Panel_Team", "size": [400, 130], "children": [
			{"name": "Panel_Hero_#", "repeat": 3, "style": "teamSlot"}]}]})"));
	open(screen);
	showBattleTeam(*screen, {.onFight = [&fights] { ++fights; }});
	EXPECT_TRUE(shown("Panel_Hero_1/Add"));
	// The screen's description names no Add, so it has to come from the slot's style, with a real
	// size.
	EXPECT_GT(engine::control(engine::control(*screen, "Panel_Hero_1"), "Add").contentSize().width, 0);
	EXPECT_FALSE(shown("Panel_Hero_3/Add"));
	EXPECT_EQ(text("Text_MyTeam_3"), LocaleGlobal::levelUnlock(13));
	// At level 12 the third place is one level short, so a tap on it must not open the formation.
	tap("T_Btn_Empty_3");
	EXPECT_FALSE(exists("HeroesUI_New"));
	tap("T_Btn_Empty_2");
	wait(1);
	choose(player.heroes[1]->id);
	tap("T_Btn_Fight");
	EXPECT_EQ(fights, 1);
	// Cancel closes the formation but takes nothing back, since the choice had already been made
	// on the server when the hero was tapped.
	tap("T_Btn_Cancel");
	wait(0.5);
	EXPECT_FALSE(exists("HeroesUI_New"));
	EXPECT_TRUE(shown("Panel_Hero_1/Add"));
	EXPECT_FALSE(shown("Panel_Hero_2/Add")) << "the hero takes the place that was tapped";
	// A key with one number stands for the main hero of that place.
	EXPECT_EQ(text("Text_MyTeam_2"), InteractUser::getInstance().getLineUp().at({2})->name());
}

TEST_F(Team, SelectionsKeepToTheirKindAndLimit)
{
	play("lv30");
	*server.player("lv30").items[1] = {{.em_properties = EMProperties::EQUIP, .id = 1, .quality = 1}};
	wait(0.2);
	const auto selection = SelectLayer::create(EMSelectType::DECOMPOSE_HERO);
	std::string chosen;
	selection->addEventListener(SelectLayer::PROPS_SELECTED, [&chosen](const Event& event) {
		chosen = event["currentselect"].text() + " " + std::to_string(event["heroes"].size());
	});
	open(selection);
	const auto tapCells = [this](const char* container, int count) {
		for (int cell = 0; cell < count; ++cell) {
			tapAt(control(container).children().at(cell)->worldBounds().centre());
		}
	};
	tapCells("T_HeroContainer", 3);
	tap("T_BtnEquip");
	tapCells("T_SoulContainer", 1);
	tap("T_BtnSell");
	// Three heroes were tapped first, yet one thing is delivered: changing to equipment drops the
	// selection of the other kind. The event carries equipment under "heroes" as well.
	EXPECT_EQ(chosen, "2EQUIPSELECTED 1");
	EXPECT_FALSE(exists("AddItems"));
}
