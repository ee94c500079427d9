/*
 * Shows one fighter as an animated figure with title, shadow and health bar. follow() copies the
 * lasting state, and strike(), flinch(), fall() and the like play single events over it. Both
 * sides share `moves`, the name of the lasting movement: move() starts an animation only when that
 * name changes, and clearing it forces a new start. follow() and fall() also set `health`, from
 * which draw() derives the bar.
 */
#include "host/FightFigure.h"

#include "host/FightField.h"
#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Palette.h"

#include <algorithm>

using namespace engine;

namespace {

using Rank = Warrior::Rank;

constexpr double scale = 0.72;
constexpr double titleSize = 16;

double sizeOf(const Fighter& fighter)
{
	constexpr double leader = 1.12;
	const bool leads = fighter.rank == Rank::Lord || fighter.rank == Rank::Hero;
	return scale * fighter.size * (leads ? leader : 1);
}

Color colorOf(const Fighter& fighter)
{
	constexpr Color own{150, 226, 255};
	constexpr Color hostile{255, 158, 128};
	return fighter.rank == Rank::Lord && fighter.isOwn ? palette::gold : fighter.isOwn ? own : hostile;
}

// Soldiers have no names.
std::shared_ptr<Text> titleOf(const Fighter& fighter)
{
	const auto title = make<Text>(fighter.sheet.name, titleSize, colorOf(fighter));
	title->setOutline();
	return title;
}

} // namespace

FightFigure::FightFigure(const Fighter& fighter)
    : figure(ZKCreatureDisplayAPI::createWithName(fighter.sheet.skeleton)), title(titleOf(fighter)),
      isOwn(fighter.isOwn), isBuilding(fighter.isBuilding()), isSoldier(fighter.rank == Rank::Soldier)
{
	const double size = sizeOf(fighter);
	// The scaled size is the basis for the title, the bar, middle(), head() and the area that
	// takes taps, so it is set before them.
	setContentSize({figure->contentSize().width * size, figure->contentSize().height * size});
	// The position is that of the feet, in the middle of the lower edge.
	setAnchor({0.5, 0});
	figure->setScale(size);
	figure->setPosition({contentSize().width / 2, 0});
	addChild(figure);
	title->setPosition({contentSize().width / 2, contentSize().height + 2 + titleSize});
	addChild(title);
}

void FightFigure::follow(const Fighter& fighter)
{
	using State = Fighter::State;
	constexpr double hurry = 130;
	// Undoes what fall() did, for a lord who is revived. A call for somebody who still lies there
	// would make him opaque again.
	setPale(false);
	// Hits can take more than is left. The clamping also gives exactly 0 and 1, with which draw()
	// compares.
	health = std::clamp(fighter.hp / fighter.sheet.hp, 0.0, 1.0);
	if (isBuilding) {
		return;
	}
	figure->lookLeft(fighter.looksLeft);
	switch (fighter.state) {
	case State::Standing: move("stand"); break;
	case State::Walking: move(fighter.speed > hurry ? "run" : "walk"); break;
	case State::Stunned: move("dizzy"); break;
	// After a strike, "stand" or "walk" must start anew. If the old name stayed, move() would take
	// it for already playing.
	default: moves.clear();
	}
}

// The fallen stay in the background until the lord is revived.
void FightFigure::setPale(bool on)
{
	constexpr double pale = 150;
	title->setVisible(!on);
	figure->setOpacity(on ? pale : 255);
}

void FightFigure::move(std::string_view movement)
{
	// Without this check, a figure that is followed continually would restart its animation each
	// time.
	if (moves != movement) {
		moves = movement;
		figure->play(movement);
	}
}

void FightFigure::strike()
{
	if (!isBuilding) {
		// Goes round attack1, attack2, attack3 and back to attack1.
		figure->play("attack" + std::to_string(1 + strikes++ % 3));
	}
}

void FightFigure::flinch()
{
	// Only those who stand play the hit. It would replace a walk or a run, which move() wouldn't
	// resume as long as the name is the same.
	if (moves == "stand") {
		figure->play("hit");
	} else {
		figure->flash();
	}
}

void FightFigure::fall()
{
	health = 0;
	setPale(true);
	if (isBuilding) {
		// Sinks by a third of its height in 1.2 seconds, just as long as vanish() takes.
		run(moveBy(1.2, {0, -contentSize().height / 3}));
	} else {
		moves.clear();
		figure->play("fall");
	}
	// The player's own fallen remain for a revival; opponents and all buildings are removed from
	// the stage.
	if (!isOwn || isBuilding) {
		vanish();
	}
}

void FightFigure::flee()
{
	constexpr double way = 260;
	figure->lookLeft(false);
	figure->play("run");
	run(moveBy(1.2, {way, 0}));
	vanish();
}

void FightFigure::vanish()
{
	// 0.7 and 0.5 seconds match the 1.2 of the movements in fall() and flee(), which run at the
	// same time.
	run(sequence(wait(0.7), fadeOut(0.5), removeSelf()));
}

void FightFigure::cheer()
{
	figure->play("win");
}

Point FightFigure::middle() const
{
	return position() + Point{0, contentSize().height / 2};
}

Point FightFigure::head() const
{
	constexpr double title = 30;
	return position() + Point{0, contentSize().height + (isSoldier ? 0 : title)};
}

bool FightFigure::contains(Point place) const
{
	// Makes small figures easier to tap, by 10 on each side.
	constexpr double finger = 10;
	const auto [x, y, width, height] = boundingBox();
	return Rect{x - finger, y - finger, width + 2 * finger, height + 2 * finger}.contains(place);
}

void FightFigure::draw(Canvas& canvas) const
{
	constexpr Color own{120, 214, 96};
	constexpr Color hostile{226, 74, 58};
	const Size size = contentSize();
	const Size shadow{0.85 * size.width, 0.18 * size.width};
	canvas.fill({(size.width - shadow.width) / 2, -shadow.height / 2, shadow.width, shadow.height}, {40, 30, 30}, 70,
	            shadow.height / 2);
	// The shadow stays, but the fallen and unhurt soldiers have no bar.
	if (health == 0 || (isSoldier && health == 1)) {
		return;
	}
	const Size bar = isSoldier ? Size{44, 6} : Size{70, 8};
	const Rect area{(size.width - bar.width) / 2, size.height, bar.width, bar.height};
	canvas.fill(area, palette::ink, 220, bar.height / 2);
	// The frame is 1.5 wide, so a bar of 70 has 67 inside, and half the health fills 33.5.
	canvas.fill({area.x + 1.5, area.y + 1.5, (bar.width - 3) * health, bar.height - 3}, isOwn ? own : hostile, 255,
	            bar.height / 2 - 1.5);
}
