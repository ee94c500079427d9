/*
 * Four stops show the list of heroes and the details of one hero. The first two open the list; the
 * others take a hero from the player's data and hand it to HeroDetailLayer directly.
 */
#include "kq/dm/LevelHeroDM.h"
#include "kq/interact/InteractUser.h"
#include "tour/Tour.h"
#include "vtk/em/EMHeroQuality.h"

#include "engine/Lists.h"

namespace {

const TourStop young([](Tour& tour) {
	tour.play("lv10");
	tour.open("HeroesLayer");
	tour.wait(1);
	tour.picture("HeroesLayer of a young lord");
	tour.tap("T_Btn_Formation");
	tour.wait(1);
	tour.picture("HeroesLayer with the formation");
});

const TourStop fragments([](Tour& tour) {
	tour.play("lv30-busy");
	tour.open("HeroesLayer");
	tour.wait(1);
	// The heroes to recruit stand at the end of the list. The cast to a reference throws if the
	// control isn't a ScrollView.
	dynamic_cast<engine::ScrollView&>(tour.control("T_HeroContainer")).scrollToPercent(100);
	tour.wait(1);
	tour.picture("HeroesLayer with heroes to recruit");
});

const TourStop breakthrough([](Tour& tour) {
	tour.play("lv60-busy");
	// Takes the second hero, so the account must own at least two; at throws otherwise.
	tour.open("HeroDetailLayer", InteractUser::getInstance().getHeroesByorder().owned.at(1));
	tour.tap("T_Btn_BreakThrough");
	tour.wait(0.5);
	tour.picture("HeroDetailLayer before a breakthrough");
	tour.tap("T_Btn_BreakThroughReq_1");
	tour.wait(1);
	tour.picture("Breakthrough");
});

const TourStop best([](Tour& tour) {
	tour.play("lv100");
	// Works on a copy, so that the higher quality set below doesn't change the player's own hero.
	const auto hero = std::make_shared<LevelHeroDM>(*InteractUser::getInstance().getHeroesByorder().owned.front());
	hero->qualityLevel = EMHeroQuality::ORANGE_2;
	tour.open("HeroDetailLayer", HeroPtr(hero));
	tour.tap("T_Btn_BreakThrough");
	tour.wait(0.5);
	tour.picture("HeroDetailLayer at the highest quality");
});

} // namespace
