/*
 * Works out a blow from the sheets of both fighters and the dice, without changing either fighter.
 * It tests for a dodge first, then adds magic and physics damage and multiplies the sum by further
 * chances.
 */
#include "host/FightBlow.h"

#include "host/FightField.h"

namespace {

// Defence never stops a strike completely.
double damage(double attack, double defence)
{
	// 100 against 100 gives 10000 / 250 = 40. An attack of 0 is sorted out, as without defence it
	// would divide 0 by 0.
	return attack > 0 ? attack * attack / (attack + 1.5 * defence) : 0;
}

double chanceToDodge(const CreatureSheet& attacker, const CreatureSheet& target)
{
	// With 50 each for dodge and hit, one strike in four misses.
	return target.dodge / (target.dodge + attacker.hit + 100);
}

} // namespace

Blow blow(const Fighter& attacker, const Fighter& target, engine::Random& dice)
{
	const FightSkill strike;
	constexpr double luckOfAll = 0.05;
	constexpr double critical = 1.5;
	constexpr double excellent = 1.2;
	// A chance of 0 draws no number, so the course of a seed also depends on the sheets.
	const auto happens = [&](double chance) { return chance > 0 && dice.real() < chance; };

	const CreatureSheet& from = attacker.sheet;
	const CreatureSheet& to = target.sheet;
	const FightSkill& skill = attacker.skill ? *attacker.skill : strike;
	if (happens(chanceToDodge(from, to))) {
		return {.misses = true};
	}
	const double shield = target.shielded > 0 ? target.shield : 0;
	const double counts = happens(from.wushi) ? 0 : 1;
	Blow blow;
	blow.damage = damage(from.attack_magic + skill.attack_magic, counts * (to.defence_magic + shield)) +
	              damage(from.attack_physics + skill.attack_physics, counts * (to.defence_physics + shield));
	blow.damage *= skill.power * (0.9 + 0.2 * dice.real());
	blow.isCritical = happens(luckOfAll + from.lucky);
	blow.damage *= blow.isCritical ? critical + from.hurtRate : 1;
	blow.damage *= happens(from.zhuoyue) ? excellent : 1;
	blow.damage *= happens(from.shuangbei) ? 2 : 1;
	blow.stuns = skill.stuns || happens(from.dizziness - to.undizziness);
	return blow;
}

// A percentage of 0.2 turns 500 into 600. Calling it again on the result would raise it again.
CreatureSheet raised(CreatureSheet sheet)
{
	sheet.hp *= 1 + sheet.hp_percent;
	sheet.attack_magic *= 1 + sheet.attack_magic_percent;
	sheet.attack_physics *= 1 + sheet.attack_physics_percent;
	sheet.defence_magic *= 1 + sheet.defence_magic_percent;
	sheet.defence_physics *= 1 + sheet.defence_physics_percent;
	sheet.lucky *= 1 + sheet.lucky_percent;
	sheet.zhuoyue *= 1 + sheet.zhuoyue_percent;
	sheet.wushi *= 1 + sheet.wushi_percent;
	sheet.shuangbei *= 1 + sheet.shuangbei_percent;
	return sheet;
}
