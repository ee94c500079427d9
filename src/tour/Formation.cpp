/*
 * Four stops of the tour sign in with an account of their own, open a hero screen and take its
 * picture. Two of them share showFormation; veteran goes on from the formation that it leaves
 * open.
 */
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroRelationsLayer.h"
#include "kq/component/hero/HeroesSelect.h"
#include "kq/component/hero/SelectLayer.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/hero/HeroStylesLayer.h"
#include "tour/Tour.h"
#include "vtk/em/EMSelectType.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Palette.h"

namespace {

void showFormation(Tour& tour, const char* account, const char* name)
{
	tour.play(account);
	// The fight does nothing and the cooldown is a fixed number, so the picture doesn't depend on
	// a clock.
	openFormation(*engine::director().runningScene(), {.onFight = [] {}, .cooldown = [] { return 754; }});
	tour.wait(1);
	tour.picture(name);
}

const TourStop beginner([](Tour& tour) { showFormation(tour, "lv12", "HeroesSelect of a beginner"); });

const TourStop veteran([](Tour& tour) {
	showFormation(tour, "lv60", "HeroesSelect");
	// Opens above the formation, with the player's current line-up as its content.
	windows::open(engine::make<HeroRelationsLayer>(InteractUser::getInstance().getLineUp()), windows::Tips);
	tour.wait(0.5);
	tour.picture("HeroRelationsLayer");
});

const TourStop inAPanel([](Tour& tour) {
	tour.play("lv30");
	// HeroStylesLayer::fill works on a panel of its caller, so the stop makes one as large as the
	// window and opens it like a screen.
	const auto panel = engine::make<engine::Panel>();
	panel->setContentSize(engine::director().windowSize());
	panel->setBackground(engine::palette::ink);
	HeroStylesLayer::fill(*panel);
	tour.open(panel);
	tour.wait(1);
	tour.picture("HeroStylesLayer");
});

const TourStop selection([](Tour& tour) {
	tour.play("lv60");
	tour.open(SelectLayer::create(EMSelectType::STRENGTH_HERO, engine::Value::list({2, 3})));
	tour.wait(0.5);
	tour.picture("SelectLayer");
});

} // namespace
