/*
 * Plays a fight in which one hero can show his skill again and again. displayWuJiang() sets up the
 * fight and its stage, and from then on each frame advances the fight and shows the outcome.
 * skillWuJiang() uses that fight without a check, so a hero must be on display first.
 */
#include "host/SkillPreview.h"

#include "host/Fight.h"
#include "host/FightSetup.h"
#include "host/FightStage.h"

#include "engine/Actions.h"

using namespace engine;

namespace {

constexpr int living = Node::ownTag - 1;

FightPlan planOf(const FighterRecord& hero)
{
	constexpr double endless = 1e9;
	constexpr int soldiers = 4;
	Warrior star = troopOf({}, {hero}).back();
	// So many hit points outlast any preview, and without cooling the skill needn't wait between
	// uses.
	star.sheet.hp = endless;
	for (FightSkill& skill : star.skills) {
		skill.cooling = 0;
	}
	Warrior soldier;
	soldier.sheet.skeleton = "huangjinbing";
	soldier.sheet.hp = endless;
	soldier.sheet.attack_physics = 1;
	soldier.endures = true;
	return {.own = {star}, .waves = {Troop(soldiers, soldier)}, .isRace = true};
}

} // namespace

SkillPreview::SkillPreview()
{
	run(everyFrame([this](double elapsed) { advance(elapsed); }), living);
}

// Defined here because the header only declares Fight, and unique_ptr needs the whole type to
// delete it.
SkillPreview::~SkillPreview() = default;

void SkillPreview::displayWuJiang(const FighterRecord& hero)
{
	// Until the soldiers have come and the hero is ready.
	constexpr double before = 6;
	constexpr double close = 1.4;
	constexpr double feet = 200;
	const double middle = contentSize().width / 2 - 100;
	if (stage) {
		stage->removeFromParent();
	}
	fight = std::make_unique<Fight>(planOf(hero), 1);
	fight->advance(before);
	stage = make<FightStage>(*fight, "land");
	stage->setObeys(false);
	stage->setScale(close);
	// Keeps the point at middle and feet in view while scaling: with a width of 1000, x = 400
	// lands at 400 * 1.4 - 60 = 500, the centre.
	stage->setPosition(Point{contentSize().width / 2, feet} - Point{middle, feet} * close);
	addChild(stage);
}

void SkillPreview::skillWuJiang()
{
	fight->useSkill(0);
}

void SkillPreview::advance(double elapsed)
{
	// Frames already run before the first hero is displayed.
	if (fight) {
		stage->show(fight->advance(elapsed));
	}
}
