#pragma once

#include "host/FightField.h"
#include "host/FightPlan.h"

#include "engine/Random.h"

#include <cstdint>
#include <vector>

// Something that happened in a fight, for the scene that shows it.
struct FightEvent {
	enum class Kind {
		Wave,      // the next opponents enter; they are the last ones in the list of fighters
		Struck,    // `who` begins to strike `other`
		UsedSkill, // `who` begins to use `who.skill`
		Hit,       // `who` loses `damage` hit points because of `other`
		Missed,    // `who` dodges a strike of `other`
		Stunned,
		Fell,
		Fled,
		NeedsOpponents, // repeated once a second until somebody joins
		Won,
		Lost,
		TimeUp,
	};

	Kind kind;
	int who = Fighter::nobody;
	int other = Fighter::nobody;
	double damage = 0;
	bool isCritical = false;
};

// How the fighters attack each other. It follows the rules of the plan that concern damage.
class FightCombat {
public:
	FightCombat(const FightPlan& plan, std::uint64_t seed);

	FightField field;
	std::vector<FightEvent> events;
	double time = 0;

	void enter(const Troop& troop, bool isOwn);

	// Lets one step pass for the fighter. Returns false while he is stunned or striking.
	bool isReady(Fighter& fighter);
	// Lets the fighter choose whom he attacks and which skills he uses.
	void fight(Fighter& fighter);
	// Strikes the fighter's target, or finds one. Those who don't approach only choose among those whom they reach.
	void attack(Fighter& fighter, bool approaches);
	// Uses the skill if it is ready and hits somebody from here, preferably the fighter's target.
	bool useSkill(Fighter& fighter, int number);

private:
	using Kind = FightEvent::Kind;

	void strike(Fighter& fighter, const Fighter& target, const FightSkill* skill);
	void continueStrike(Fighter& fighter);
	void land(Fighter& fighter);
	void hit(const Fighter& attacker, Fighter& target);
	void stun(Fighter& fighter);
	double luckAgainst(const Fighter& target) const;

	const FightPlan& plan;
	engine::Random dice;
};
