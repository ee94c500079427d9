/*
 * Carries strikes from their start to the damage. Once per step, isReady() lets the fighter's
 * times run and continues a strike that is under way; when it returns true, fight(), attack() or
 * useSkill() may begin a new one. strike() only remembers target and skill, and continueStrike()
 * later calls land(), which passes those who are reached to hit(). What happens is appended to the
 * events, which are not emptied here.
 */
#include "host/FightCombat.h"

#include "host/FightBlow.h"
#include "host/ZKEnum.h"

#include <algorithm>
#include <cmath>

using Rank = Warrior::Rank;
using State = Fighter::State;

namespace {

constexpr double strikeLength = 0.5;
constexpr double skillLength = 0.8;
constexpr double shieldLength = 5;

// The pause after a strike.
double restOf(Rank rank)
{
	switch (rank) {
	case Rank::Lord: return 0.25;
	case Rank::Hero: return 0.6;
	default: return 1.2;
	}
}

} // namespace

// Keeps only a reference, so the plan has to outlive this object.
FightCombat::FightCombat(const FightPlan& plan, std::uint64_t seed) : plan(plan)
{
	dice.seed(seed);
}

void FightCombat::enter(const Troop& troop, bool isOwn)
{
	const std::size_t before = field.fighters.size();
	field.add(troop, isOwn);
	// Starts at the newcomers, so that the others keep their waits. A first skill is ready after 2
	// to 5 seconds.
	for (auto fighter = field.fighters.begin() + before; fighter != field.fighters.end(); ++fighter) {
		fighter->cooling.resize(fighter->skills.size());
		// Nobody begins with a skill.
		std::ranges::generate(fighter->cooling, [this] { return 2 + 3 * dice.real(); });
	}
}

bool FightCombat::isReady(Fighter& fighter)
{
	fighter.rest -= fightStep;
	fighter.shielded -= fightStep;
	// Recovery stops at the full value but takes nothing from those above it: 120 of 100 stays
	// 120.
	fighter.hp = std::min(fighter.hp + fighter.recovery * fightStep, std::max(fighter.hp, fighter.sheet.hp));
	for (double& wait : fighter.cooling) {
		wait -= fightStep;
	}
	if (fighter.state == State::Striking) {
		continueStrike(fighter);
		// Even the step that ends the strike returns false, so he acts again in the next one.
		return false;
	}
	if (fighter.state == State::Stunned) {
		fighter.stunned -= fightStep;
		fighter.state = fighter.stunned > 0 ? State::Stunned : State::Standing;
		return false;
	}
	return true;
}

void FightCombat::fight(Fighter& fighter)
{
	for (int number = 0; number < std::ssize(fighter.skills); ++number) {
		if (useSkill(fighter, number)) {
			return;
		}
	}
	attack(fighter, true);
}

void FightCombat::attack(Fighter& fighter, bool approaches)
{
	const bool walks = approaches && !fighter.isBuilding();
	const Fighter* const target =
	    field.chooseTarget(fighter, [&](const Fighter& other) { return walks || FightField::reaches(fighter, other); });
	fighter.turnTo(target ? target->id : Fighter::nobody);
	fighter.state = State::Standing;
	if (!target) {
		if (fighter.isOwn && walks) {
			FightField::regroup(fighter);
		}
	} else if (!FightField::reaches(fighter, *target)) {
		field.approach(fighter, *target);
	} else if (fighter.rest <= 0) {
		strike(fighter, *target, nullptr);
	} else if (walks) {
		FightField::keepDistance(fighter, *target);
	}
}

bool FightCombat::useSkill(Fighter& fighter, int number)
{
	const FightSkill& skill = fighter.skills[number];
	// Each candidate is both the one aimed at and the one to be hit.
	const auto hits = [&](const Fighter& other) { return FightField::isInArea(skill, fighter, other, other); };
	const Fighter* const target = fighter.cooling[number] <= 0 ? field.chooseTarget(fighter, hits) : nullptr;
	if (target) {
		fighter.cooling[number] = skill.cooling;
		strike(fighter, *target, &skill);
	}
	return target != nullptr;
}

void FightCombat::strike(Fighter& fighter, const Fighter& target, const FightSkill* skill)
{
	fighter.state = State::Striking;
	fighter.struck = target.id;
	fighter.skill = skill;
	fighter.strikeTime = 0;
	fighter.looksLeft = target.at.x < fighter.at.x;
	events.push_back({skill ? Kind::UsedSkill : Kind::Struck, fighter.id, target.id});
}

// A strike lands in the middle of its time.
void FightCombat::continueStrike(Fighter& fighter)
{
	const double length = fighter.skill ? skillLength : strikeLength;
	// Compares before and after the step, so that the strike lands just once, in the step that
	// reaches the middle.
	const bool hadLanded = fighter.strikeTime >= length / 2;
	fighter.strikeTime += fightStep;
	if (!hadLanded && fighter.strikeTime >= length / 2) {
		land(fighter);
	}
	if (fighter.strikeTime >= length) {
		fighter.state = State::Standing;
		fighter.rest = restOf(fighter.rank) * (0.9 + 0.2 * dice.real());
	}
}

void FightCombat::land(Fighter& fighter)
{
	// The target may have fallen since the strike began. Then a plain strike is lost, while a
	// skill still hits whoever is in its area.
	Fighter& target = field.fighters[fighter.struck];
	const FightSkill* skill = fighter.skill;
	if (!skill) {
		if (!target.hasFallen()) {
			hit(fighter, target);
		}
	} else if (skill->area == FightSkill::Area::Self) {
		fighter.shielded = shieldLength;
		fighter.shield = skill->defence;
	} else {
		for (Fighter& other : field.fighters) {
			if (other.isOwn != fighter.isOwn && !other.hasFallen() &&
			    FightField::isInArea(*skill, fighter, target, other)) {
				hit(fighter, other);
				if (skill->pushesBack) {
					FightField::pushBack(other, fighter);
				}
			}
		}
	}
}

void FightCombat::hit(const Fighter& attacker, Fighter& target)
{
	const Blow blow = ::blow(attacker, target, dice);
	if (blow.misses) {
		events.push_back({Kind::Missed, target.id, attacker.id});
		return;
	}
	const double hurtRate = target.rank == Rank::Hero ? plan.partnerHurtRate : 1;
	// Rounded down and at least 1 before luck is applied. 57.6 against the player's lord becomes
	// 57, and with a luck of 1.2 then 47.5.
	const double damage = std::max(1.0, std::floor(blow.damage / hurtRate)) * luckAgainst(target);
	events.push_back({Kind::Hit, target.id, attacker.id, damage, blow.isCritical});
	// The hit has been reported already, which is how Fight counts the damage to them.
	if (target.endures) {
		return;
	}
	// Stopping at exactly 0 makes the comparison below reliable.
	target.hp = std::max(0.0, target.hp - damage);
	if (target.hp == 0) {
		target.state = State::Fallen;
		events.push_back({Kind::Fell, target.id, attacker.id});
	} else if (blow.stuns) {
		stun(target);
	}
}

void FightCombat::stun(Fighter& fighter)
{
	// Those whom the player watches recover sooner.
	constexpr double shorter = 1.5;
	if (fighter.state != State::Stunned && !fighter.isBuilding()) {
		// This also breaks off a strike that hasn't landed yet; its skill has to cool down all the
		// same.
		fighter.state = State::Stunned;
		fighter.stunned = fighter.rank == Rank::Soldier ? ZK_DIZZINESS_TIME : shorter;
		events.push_back({Kind::Stunned, fighter.id});
	}
}

double FightCombat::luckAgainst(const Fighter& target) const
{
	// With a luck of 1.25, the player's lord takes 0.8 of the damage and an opposing lord 1.25 of
	// it.
	return target.rank != Rank::Lord ? 1 : target.isOwn ? 1 / plan.luck : plan.luck;
}
