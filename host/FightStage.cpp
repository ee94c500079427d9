/*
 * Turns a fight into moving figures, effects and sounds. show() first takes places and depths from
 * the fighters as they are now, then lets the events set off strikes, numbers and falls, and at
 * last shifts the view. Figures are found by the id of their fighter, so the fight has to list
 * fighters by id, and a new one needs a show() before anything else asks for his figure. Places
 * are measured on the field, which lies on the land, which moves in the window; touch() goes that
 * way backwards.
 */
#include "host/FightStage.h"

#include "host/Fight.h"
#include "host/FightFigure.h"
#include "host/FlyingTexts.h"
#include "host/Scenery.h"
#include "host/ZKCreatureDisplayAPI.h"
#include "host/ZKGameDataCache.h"
#include "host/ZKUIDisplayAPI.h"

#include "engine/Actions.h"
#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Palette.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

using namespace engine;

namespace {

// Above everybody on the field, and below.
constexpr int aboveAll = 1000;
constexpr int belowAll = -1000;

// The width also limits how far the view can move: a window 960 wide leaves (1500 - 960) / 2 = 270
// to each side.
constexpr Size picture{1500, 720};
// The fighters' feet stay above the buttons at the lower edge of the window, and below the horizon.
constexpr double front = 112;
// A fighter at a height of 100 is drawn at 90. touch() divides by the same factor, so both have to
// change together.
constexpr double shortened = 0.9; // of the field on the screen

} // namespace

FightStage::FightStage(Fight& fight, std::string_view place)
    : fight(fight), land(make<Node>()), field(make<Node>()), texts(make<FlyingTexts>())
{
	constexpr Point lowerEdge{0.5, 0};
	const auto backdrop = make<Image>("texture/stage/" + std::string(place) + ".png", picture);
	keepAt(*backdrop, lowerEdge, {0, picture.height / 2});
	land->addChild(backdrop);
	// The field begins 480 to the left of the middle, so 480 on the field is the middle of the
	// window while the land is at rest.
	keepAt(*field, lowerEdge, {-960.0 / 2, front});
	land->addChild(field);
	addChild(land);
	field->addChild(texts, aboveAll);
	// Creates the figures of those who are already in the fight, since setPet() relies on the
	// first of them.
	show({});
}

void FightStage::setPet(std::string_view skeleton)
{
	constexpr double size = 0.5;
	static constexpr Point place{60, 50};
	constexpr double haste = 5;
	if (skeleton.empty()) {
		return;
	}
	const auto pet = ZKCreatureDisplayAPI::createWithName(skeleton);
	// The pet hovers behind the lord: if he stands at x = 100 and looks left, it aims at 160. The
	// first figure is taken for the lord's.
	const auto goal = [this] {
		const double side = fight.lord().looksLeft ? 1 : -1;
		return figures.front()->position() + Point{side * place.x, place.y};
	};
	pet->setScale(size);
	pet->setPosition(goal());
	// The action belongs to the pet itself, so it gets a plain pointer; a shared one would keep
	// the pet alive in a circle.
	pet->run(everyFrame([this, goal, figure = pet.get()](double elapsed) {
		const Point way = goal() - figure->position();
		// Covers a share of the remaining way, so the pet slows down as it arrives. The limit of 1
		// keeps it from overshooting after a frame longer than 0.2 seconds.
		figure->setPosition(figure->position() + way * std::min(1.0, haste * elapsed));
		figure->lookLeft(fight.lord().looksLeft);
		// Behind the names of those who stand in front of the lord.
		figure->setZ(depthAt(figures.front()->position()));
	}));
	field->addChild(pet);
}

void FightStage::show(const std::vector<FightEvent>& events)
{
	const std::vector<Fighter>& fighters = fight.fighters();
	// Figures are appended and never removed, which keeps index and id the same even after a
	// fighter has fallen.
	while (figures.size() < fighters.size()) {
		add(fighters[figures.size()]);
	}
	for (const Fighter& fighter : fighters) {
		// The figure of a fallen fighter stays where it was, so that it can fall there.
		if (!fighter.hasFallen()) {
			FightFigure& figure = *figures[fighter.id];
			figure.setPosition({fighter.at.x, shortened * fighter.at.y});
			// Lords and soldiers also fight in the shadow of a gate, where it would hide them.
			figure.setZ(fighter.isBuilding() ? belowAll : depthAt(figure.position()));
			figure.follow(fighter);
		}
	}
	// Events come after the moves, so that effects and sounds start where the figures stand now.
	for (const FightEvent& event : events) {
		handle(event);
	}
	followFighters();
}

void FightStage::followFighters()
{
	constexpr double haste = 1.5;
	constexpr double calm = 100; // so far from the middle of the window, a fight doesn't move the view
	constexpr engine::Rect ground = FightField::ground;
	double sum = 0;
	int count = 0;
	for (const Fighter& fighter : fight.fighters()) {
		// Whoever is still beyond the right edge of the ground doesn't pull the view towards him.
		if (!fighter.hasFallen() && fighter.at.x <= ground.x + ground.width) {
			sum += fighter.at.x;
			++count;
		}
	}
	// With nobody to follow, or with a player who gives orders, this is 0 and the view glides back
	// to the middle.
	const double aside = count > 0 && !fight.needsOrders() ? sum / count - ground.centre().x : 0;
	const double room = std::max(0.0, (picture.width - contentSize().width) / 2);
	// The view moves only by what exceeds `calm`: a fight 150 to the right of the middle gives 100
	// - 150 = -50, one 60 to the right gives 0. The outer limit keeps the edge of the backdrop out
	// of the window.
	const double goal = std::clamp(std::clamp(aside, -calm, calm) - aside, -room, room);
	// Measured in the time of the fight, not of the frames, so the view rests whenever that time
	// stands still.
	const double elapsed = fight.time() - std::exchange(followedAt, fight.time());
	const Point place = land->position();
	land->setPosition({place.x + (goal - place.x) * std::min(1.0, haste * elapsed), 0});
}

void FightStage::add(const Fighter& fighter)
{
	figures.push_back(make<FightFigure>(fighter));
	field->addChild(figures.back());
}

// In Struck and UsedSkill, `who` is the one who acts and `other` his target; in Hit, `who` is the
// one who takes the damage.
void FightStage::handle(const FightEvent& event)
{
	using Kind = FightEvent::Kind;
	const auto fighter = [this](int id) -> const Fighter& { return fight.fighters()[id]; };
	switch (event.kind) {
	case Kind::Wave: playEffect("fight_wave", {480, 0}); break;
	case Kind::Struck:
		figures[event.who]->strike();
		if (fighter(event.who).isRanged()) {
			shoot(fighter(event.who), fighter(event.other));
		}
		break;
	case Kind::UsedSkill:
		figures[event.who]->strike();
		showSkill(fighter(event.who), fighter(event.other));
		break;
	case Kind::Hit: showHit(event); break;
	case Kind::Missed: showEffect("miss", figures[event.who]->head(), 1); break;
	case Kind::Fell:
		figures[event.who]->fall();
		playEffect(fighter(event.who).rank == Warrior::Rank::Soldier ? "fight_fall" : "fight_defeat",
		           figures[event.who]->position());
		break;
	case Kind::Fled: figures[event.who]->flee(); break;
	case Kind::Won:
		for (const Fighter& winner : fight.fighters()) {
			if (winner.isOwn && !winner.hasFallen()) {
				figures[winner.id]->cheer();
			}
		}
		break;
	default: break;
	}
}

void FightStage::showHit(const FightEvent& event)
{
	constexpr Color dealt{255, 244, 214};
	constexpr Color critical{255, 196, 60};
	constexpr Color suffered{255, 112, 92};
	const bool isOwn = fight.fighters()[event.who].isOwn;
	// Damage to the player's side keeps its own colour even if it is critical; then only size and
	// sound tell the difference.
	const Color color = isOwn ? suffered : event.isCritical ? critical : dealt;
	figures[event.who]->flinch();
	playEffect(event.isCritical ? "fight_critical" : "fight_hit", figures[event.who]->position());
	texts->add(figures[event.who]->head(), std::to_string(std::llround(event.damage)), event.isCritical ? 36 : 25,
	           color);
}

void FightStage::shoot(const Fighter& archer, const Fighter& target)
{
	constexpr double drawing = 0.12;
	constexpr double flight = 0.15;
	// Both places are taken at the moment of the strike, so the missile flies to where the target
	// stood then. The delayed call keeps no reference to a fighter, as the list may grow and move
	// meanwhile.
	const Point from = figures[archer.id]->middle();
	const Point to = figures[target.id]->middle();
	const bool isMage = archer.sheet.attack_magic > archer.sheet.attack_physics;
	later(drawing, [this, from, to, isMage] {
		playEffect(isMage ? "fight_spell" : "fight_bow", from);
		const auto missile = makeThing(isMage ? "orb" : "arrow", from);
		// The angle from atan2 runs anticlockwise and is negated for the rotation: a target 100 to
		// the right and 100 higher gives -45 degrees.
		missile->setRotation(-std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi);
		missile->run(sequence(moveTo(flight, to), removeSelf()));
		field->addChild(missile, aboveAll);
	});
}

void FightStage::showSkill(const Fighter& user, const Fighter& target)
{
	constexpr double landing = 0.3;
	using Area = FightSkill::Area;
	// The user must have a skill here; handle() comes this way only for UsedSkill.
	const FightSkill& skill = *user.skill;
	const double side = user.looksLeft ? -1 : 1;
	// Effects appear on the target or on the user. Those for the area ahead move on to its middle:
	// with a range of 200, a user who looks left gets his effect 100 to his left.
	Point place = figures[skill.area == Area::Target ? target.id : user.id]->middle();
	if (skill.area == Area::Ahead) {
		place.x += side * skill.range / 2;
	}
	later(landing, [this, look = skill.look, place, side] {
		showEffect(look, place, side);
		playEffect("skill_" + look, place);
	});
}

void FightStage::showEffect(std::string_view action, Point place, double side)
{
	constexpr double length = 1;
	const auto effect = ZKUIDisplayAPI::createWithName("ui_jineng", action, false);
	effect->setPosition(place);
	effect->setScale(side, 1);
	// The effect goes after one second, however long its action is.
	effect->run(sequence(wait(length), removeSelf()));
	field->addChild(effect, aboveAll);
}

void FightStage::playEffect(std::string_view name, Point place)
{
	constexpr double middle = 480;
	constexpr double widest = 0.6;
	// From -1 at the left end of the field through 0 at 480 to 1 at 960, and no further beyond.
	// The place on the field counts, so a shifted view doesn't change the sound.
	const double side = std::clamp(place.x / middle - 1, -1.0, 1.0);
	ZKGameDataCache::getInstance().playEffect(name, false, widest * side);
}

void FightStage::later(double delay, std::function<void()> show)
{
	// The stage itself runs the action, so calls that capture `this` don't outlast it.
	run(sequence(wait(delay), call(std::move(show))));
}

void FightStage::drop(int who, std::string_view icon)
{
	constexpr double side = 40;
	const auto item = spriteFrom(icon);
	if (!item) {
		return;
	}
	const Point from = figures[who]->position();
	item->setScale(side / item->contentSize().width);
	item->setPosition(from);
	// The item jumps up, drops to half its size above the feet, lies there and flies off, 1.3
	// seconds in all. Its goal is fixed at the start: it flies to where the lord stood when it was
	// dropped.
	item->run(sequence(easeOut(moveBy(0.25, {0, 70}), 2), moveTo(0.25, from + Point{0, side / 2}), wait(0.5),
	                   easeOut(moveTo(0.3, figures.front()->middle()), 2), removeSelf()));
	field->addChild(item, aboveAll);
}

void FightStage::say(int who, std::string_view words, std::function<void()> ended)
{
	constexpr double time = 3;
	constexpr double margin = 12;
	constexpr Point aside{-60, 30};
	const auto text = make<Text>(words, 22, palette::ink);
	const auto bubble = make<Panel>();
	bubble->setContentSize({text->contentSize().width + 2 * margin, text->contentSize().height + 2 * margin});
	bubble->setBackground(palette::paper, 240);
	bubble->setRim(palette::bronze);
	bubble->setAnchor({0.5, 0});
	text->setPosition({bubble->contentSize().width / 2, bubble->contentSize().height / 2});
	bubble->addChild(text);
	// The whole bubble stays in the window, also when the speaker is at its edge.
	const auto follow = [this, who, aside, node = bubble.get()](double) {
		const Point place = figures[who]->head() + aside;
		// The edges of the window, measured on the field and half a bubble further in. With land
		// and field at 0, a window of 960 and a bubble of 200 allow 100 to 860.
		const double left = node->contentSize().width / 2 - land->position().x - field->position().x;
		const double right = left + contentSize().width - node->contentSize().width;
		// clamp() needs limits in order; a bubble wider than the window is held at the left edge.
		node->setPosition({std::clamp(place.x, left, std::max(left, right)), place.y});
	};
	// Without this the bubble would have no proper place until the action first runs.
	follow(0);
	bubble->run(sequence(during(time, follow), call(std::move(ended)), removeSelf()));
	field->addChild(bubble, aboveAll);
}

const Fighter* FightStage::opponentAt(Point place) const
{
	const Fighter* found = nullptr;
	for (const Fighter& fighter : fight.fighters()) {
		const FightFigure& figure = *figures[fighter.id];
		// The greater depth wins, so a soldier in front of a gate is hit before the gate. Of
		// equals, the earlier in the list stays.
		if (!fighter.isOwn && !fighter.hasFallen() && figure.contains(place) &&
		    (!found || figure.z() > figures[found->id]->z())) {
			found = &fighter;
		}
	}
	return found;
}

void FightStage::touch(TouchPhase phase, Point point)
{
	const Point place = point - land->position() - field->position();
	if (phase == TouchPhase::Began) {
		// A touch that begins on an opponent only attacks: steering stays off, so later moves of
		// the same finger don't send the lord elsewhere.
		isSteering = false;
		if (const Fighter* const opponent = opponentAt(place)) {
			fight.attack(opponent->id);
			return;
		}
	}
	isSteering |= phase == TouchPhase::Began;
	if (isSteering && phase != TouchPhase::Cancelled) {
		fight.go({place.x, place.y / shortened});
	}
}
