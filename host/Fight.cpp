/*
 * Runs a fight in steps of fixed length. advance() saves up time for step(), which calls
 * opponents, lets whoever is ready act, reacts to the new events and looks for an end. go(),
 * attack() and useSkill() only note what the player wants; the lord's next steps carry it out. The
 * lord is the first fighter in the list, and ids are places in that list.
 */
#include "host/Fight.h"

#include "host/FightBlow.h"
#include "host/ZKEnum.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// Without them, their side gives up.
bool leads(const Fighter& fighter)
{
	return fighter.rank == Warrior::Rank::Lord || fighter.isBuilding();
}

// Whether the player wins. Nothing if it takes too long to watch.
std::optional<bool> winsWith(const FightPlan& plan, std::uint64_t seed)
{
	constexpr int longest = 40;
	Fight fight(plan, seed);
	fight.setAutomatic(true);
	for (int second = 0; second < longest; ++second) {
		for (const FightEvent& event : fight.advance(1)) {
			if (event.kind == FightEvent::Kind::Won || event.kind == FightEvent::Kind::Lost) {
				return event.kind == FightEvent::Kind::Won;
			}
		}
	}
	return std::nullopt;
}

// Most duels end by themselves as the server has decided. Otherwise the winner gets about as much luck as he needs. The
// steps grow, so that the greatest upset is found after a few trials, which together take less than a frame.
FightPlan withLuck(FightPlan plan, std::uint64_t seed)
{
	constexpr double step = 1.2;
	constexpr int mostTrials = 16;
	// The trial fights pass through this function too. Without an outcome in their plan, they
	// start no trials of their own.
	const auto outcome = std::exchange(plan.outcome, std::nullopt);
	for (int trial = 1; outcome && trial <= mostTrials && winsWith(plan, seed) != outcome; ++trial) {
		// For a win the factors are 1.2, 1.44 and 1.728, so three trials raise the luck to 2.99
		// times its value. For a defeat they lower it likewise. A trial that takes too long also
		// counts as wrong.
		plan.luck *= std::pow(step, *outcome ? trial : -trial);
	}
	return plan;
}

} // namespace

// The plan has to be declared before the members that are made from it. The player's side enters
// first, which puts the lord at the front.
Fight::Fight(FightPlan given, std::uint64_t seed)
    : plan(withLuck(std::move(given), seed)), waves(plan), combat(plan, seed), isOver(plan.own.empty())
{
	combat.enter(plan.own, true);
}

const std::vector<FightEvent>& Fight::advance(double seconds)
{
	constexpr double rounding = 1e-9;
	combat.events.clear();
	due = isOver ? 0 : due + seconds;
	// The tolerance lets a step run whose time falls short only by rounding. What is left over
	// counts for the next call.
	while (!isOver && due > fightStep - rounding) {
		due -= fightStep;
		step();
	}
	return combat.events;
}

void Fight::step()
{
	combat.time += fightStep;
	sinceHit += fightStep;
	if (sinceHit > ZK_COMBO_COOLING) {
		hits = 0;
	}
	// Has to come before the loop, because newcomers lengthen the list to which the loop holds
	// references.
	callOpponents();
	const std::size_t before = combat.events.size();
	for (Fighter& fighter : combat.field.fighters) {
		if (!fighter.hasFallen() && combat.isReady(fighter)) {
			act(fighter);
		}
	}
	combat.field.spread();
	for (std::size_t i = before; i < combat.events.size(); ++i) {
		// By index and by copy, as flee() appends to the same events and may move them.
		react(combat.events[i]);
	}
	if (const auto end = result()) {
		isOver = true;
		combat.events.push_back({*end});
	}
}

void Fight::callOpponents()
{
	sinceRequest += fightStep;
	// Buildings and opponents who can't be felled don't hold back the next wave.
	const bool isBusy = std::ranges::any_of(fighters(), [](const Fighter& fighter) {
		return !fighter.isOwn && !fighter.hasFallen() && !fighter.isBuilding() && !fighter.endures;
	});
	if (isBusy) {
		return;
	}
	if (const Troop* troop = waves.next()) {
		combat.enter(*troop, false);
		combat.events.push_back({Kind::Wave});
	} else if (waves.mayAsk() && sinceRequest >= 1) {
		sinceRequest = 0;
		combat.events.push_back({Kind::NeedsOpponents});
	}
}

void Fight::act(Fighter& fighter)
{
	if (fighter.id != lord().id) {
		combat.fight(fighter);
	} else if (!useWantedSkill(fighter)) {
		obey(fighter);
	}
}

void Fight::obey(Fighter& lord)
{
	if (order == Order::Go) {
		if (FightField::walk(lord, goal)) {
			// go() has switched off approaching for older wishes, so he attacks on arrival only
			// for a skill tapped since.
			order = std::ranges::any_of(wantedSkills, &WantedSkill::approaches) ? Order::Attack : Order::None;
		}
	} else if (isAutomatic) {
		combat.fight(lord);
	} else {
		combat.attack(lord, order == Order::Attack);
	}
}

bool Fight::useWantedSkill(Fighter& lord)
{
	// The oldest wish comes first, but one that can't be used yet doesn't hold up those after it.
	for (auto wanted = wantedSkills.begin(); wanted != wantedSkills.end(); ++wanted) {
		if (combat.useSkill(lord, wanted->number)) {
			wantedSkills.erase(wanted);
			return true;
		}
	}
	return false;
}

void Fight::react(FightEvent event)
{
	if (event.kind == Kind::Hit && fighters()[event.other].isOwn) {
		sinceHit = 0;
		mostHits = std::max(mostHits, ++hits);
		countedDamage += fighters()[event.who].endures ? event.damage : 0;
	} else if (event.kind == Kind::Fell && !fighters()[event.who].isOwn && leads(fighters()[event.who])) {
		flee(fighters()[event.who]);
	}
}

void Fight::flee(const Fighter& leader)
{
	if (leader.isBuilding()) {
		waves.callOff();
	}
	for (Fighter& fighter : combat.field.fighters) {
		if (!fighter.isOwn && !fighter.hasFallen()) {
			fighter.state = Fighter::State::Fallen;
			combat.events.push_back({Kind::Fled, fighter.id});
		}
	}
}

// A win is checked first, so it stands even if the player's lord falls in the same step.
std::optional<FightEvent::Kind> Fight::result() const
{
	bool hasOpponents = false;
	bool hasOwn = false;
	bool isLeaderless = false;
	for (const Fighter& fighter : fighters()) {
		hasOpponents |= !fighter.isOwn && !fighter.hasFallen();
		hasOwn |= fighter.isOwn && !fighter.hasFallen();
		isLeaderless |= fighter.isOwn && fighter.hasFallen() && leads(fighter);
	}
	// An empty stage is never won.
	if (!hasOpponents && waves.areOver() && waves.number() > 0) {
		return Kind::Won;
	}
	if (isLeaderless && !plan.isRace) {
		return Kind::Lost;
	}
	if (!hasOwn || (plan.timeLimit > 0 && time() >= plan.timeLimit)) {
		return Kind::TimeUp;
	}
	return std::nullopt;
}

void Fight::go(engine::Point to)
{
	order = Order::Go;
	goal = to;
	combat.field.fighters.front().turnTo(Fighter::nobody);
	for (WantedSkill& wanted : wantedSkills) {
		wanted.approaches = false;
	}
}

void Fight::attack(int opponent)
{
	order = Order::Attack;
	combat.field.fighters.front().turnTo(opponent);
}

void Fight::useSkill(int skill)
{
	// Tapping a skill again moves it to the end and lets the lord approach for it again.
	std::erase_if(wantedSkills, [skill](const WantedSkill& wanted) { return wanted.number == skill; });
	wantedSkills.push_back({skill});
	if (order == Order::None) {
		order = Order::Attack;
	}
}

void Fight::setCastleHp(double hp, double full)
{
	for (Fighter& fighter : combat.field.fighters) {
		if (fighter.isBuilding() && fighter.endures) {
			fighter.hp = hp;
			fighter.sheet.hp = full;
		}
	}
}

void Fight::revive(const CreatureSheet& sheet)
{
	// Only the lord gets a new sheet; the others are refilled from their own.
	combat.field.fighters.front().sheet = raised(sheet);
	for (Fighter& fighter : combat.field.fighters) {
		if (fighter.isOwn) {
			fighter.hp = fighter.sheet.hp;
			fighter.state = Fighter::State::Standing;
		}
	}
	due = 0;
	isOver = false;
	order = Order::None;
}
