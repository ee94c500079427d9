/*
 * Hands out waves of opponents one by one; `came` counts those handed out. Growth adds stronger
 * copies when the known waves run out.
 */
#include "host/FightWaves.h"

namespace {

// Those who can't be felled are still there.
Troop stronger(Troop troop, double factor)
{
	std::erase_if(troop, [](const Warrior& warrior) { return warrior.endures; });
	for (Warrior& warrior : troop) {
		warrior.sheet.hp *= factor;
		warrior.sheet.attack_magic *= factor;
		warrior.sheet.attack_physics *= factor;
	}
	return troop;
}

} // namespace

FightWaves::FightWaves(const FightPlan& plan)
    : waves(plan.waves), round(waves.size()), growth(plan.growth), asksForOpponents(plan.asksForOpponents)
{
}

bool FightWaves::areOver() const
{
	return !asksForOpponents && growth == 0 && came == waves.size();
}

void FightWaves::callOff()
{
	waves.resize(came);
	growth = 0;
}

const Troop* FightWaves::next()
{
	// With three planned waves and a growth of 1.5, the fourth is the first times 1.5, and the
	// seventh, made from the fourth, has 2.25.
	if (came == waves.size() && growth > 0 && round > 0) {
		waves.push_back(stronger(waves[came - round], growth));
	}
	return came < waves.size() ? &waves[came++] : nullptr;
}
