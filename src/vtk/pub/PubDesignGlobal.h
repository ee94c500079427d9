/*
 * Calculates fight values, experience, prices, rewards and guild costs from plain numbers. The
 * functions are static, keep no state and don't call one another, so a factor that several of them
 * share, such as that of the guild buildings, has to be changed in each. All arithmetic is in
 * double: level / 10 keeps its fraction unless std::floor cuts it, and results without std::floor
 * can be fractional. One function, beauty_slim_hour_money_output, draws from engine::dice() and
 * can give different results for the same arguments.
 */
#pragma once

#include "engine/Random.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>
#include <cmath>

// The balance formulas that client and servers share, together with the constants of PubDesign.
//
// The results must equal those of the servers, so the order of the operations matters: 31 * 0.3 * 540 + 2160 is
// 7181.99..., which the servers round down to 7181. Callers pass the unnamed arguments, too, but they have no effect.
struct PubDesignGlobal : PubDesign {
	// The summed properties of a role or a hero. The special ones are chances between 0 and 1.
	struct Fighter {
		// Everything starts at 0, so a property that the caller leaves out adds nothing to the
		// fight value.
		double hp = 0;
		double attack_magic = 0;
		double attack_physics = 0;
		double defence_magic = 0;
		double defence_physics = 0;
		double wushi = 0;
		double shuangbei = 0;
		double zhuoyue = 0;
		double lucky = 0;
		double dizziness = 0;
		double undizziness = 0;
		double skillLevels = 0;
		double heroFightValues = 0;
	};
	static double user_total_fightValue(const Fighter& of)
	{
		// The large factors belong to the chances: a wushi of 0.01 adds 4000, as much as 400
		// points of attack. The sum is rounded down once, at the end, so fractions of several
		// properties can add up to a point.
		return std::floor(of.hp * 3 + of.attack_magic * 10 + of.attack_physics * 10 + of.defence_magic * 15 +
		                  of.defence_physics * 15 + of.wushi * 400000 + of.shuangbei * 400000 + of.zhuoyue * 100000 +
		                  of.lucky * 50000 + of.dizziness * 10000 + of.undizziness * 10000 + of.skillLevels * 27 +
		                  of.heroFightValues);
	}
	static double user_total_propValue(double role, double beauties, double styles, double equips, double cimelias,
	                                   double guildSkills, double wears)
	{
		return role + beauties + styles + equips + cimelias + guildSkills + wears;
	}
	static double hero_fightValue(double level, double ratio) { return std::floor(level * ratio * 540 + 2160); }
	// The share of the main hero's fight value that one partner adds.
	static double one_affilicate_hero_add_properties_ratio(double level, double ratio)
	{
		// Grows from the fixed 0.2: level 50 with ratio 0.5 gives 0.2 + 0.2 = 0.4, and level 100
		// with ratio 1 gives the whole value.
		return 0.008 * level * ratio + 0.2;
	}
	static double elf_level_advice_ability(double bossId, double level) { return bossId + level * 100; }

	// Experience from this level to the next.
	static double hero_level_exp(double level, double = 0) { return std::floor(std::pow(level, 2.6) + 100); }
	// The level is the second argument here, but the first one of hero_level_exp.
	static double hero_upgrade_coin_required(double, double level) { return std::floor(std::pow(level, 2.6) / 5 + 20); }

	static double equip_upgrade_coin_required(double level, double = 0, double = 0)
	{
		// Full tens of levels above the first, so the price jumps after each tenth level: level 10
		// has 0 tens and costs 2000 + 30 * 10 / 2 = 2150, level 11 has 1 and costs 2000 + 52 * 11
		// / 2 + 1000 = 3286.
		const double tens = std::floor((level - 1) / 10);
		return 2000 + (12 + (tens * 2 + 2) * (level - 1)) * level / 2 + tens * 1000;
	}
	static double equip_upgrade_prop_required(double level, double = 0, double = 0) { return level; }
	static double equip_enchant_prop_max_level(double requiredLevel) { return std::max(requiredLevel / 10, 1.0); }
	// One less than the tens of the level, but at least 1: levels 10 and 20 both need 1, level 30
	// needs 2. There is no rounding, so level 35 gives 2.5.
	static double equip_enchant_stone_required(double requiredLevel) { return std::max(requiredLevel / 10 - 1, 1.0); }
	static double equip_enchant_coin_required(double, double requiredLevel, double = 0)
	{
		return 1000 * std::max(requiredLevel / 10 - 1, 1.0);
	}
	// Prices in gold for enchanting with locked properties. One lock costs the first price, two cost the sum of both.
	static double enchant_lock1_money_need(double = 0) { return 70; }
	static double enchant_lock2_money_need(double = 0) { return 210; }
	static double compose_stone_coin_cost(double level) { return level * 500; }
	static double wear_wash_coin_required(double requiredLevel, double = 0)
	{
		return 720 * std::floor(requiredLevel / 10) + 144;
	}
	// Ten times the price of washing at the same level, as both constants are ten times as large.
	// Level 35 costs 7200 * 3 + 1440 = 23040.
	static double wear_transfer_prop_coin_cost(double requiredLevel, double = 0)
	{
		return 7200 * std::floor(requiredLevel / 10) + 1440;
	}

	// Experience from the previous level to this one.
	static double cimelia_level_exp(double level) { return 50 * (level - 1); }
	static double cimelia_upgrade_exp_offer(double designExp, double heldExp) { return heldExp + designExp; }

	// Prices in gold, which rise with the number of earlier purchases today or at this stage.
	static double shake_money_tree_cost_money(double times) { return 10 * std::floor(times / 10 + 1); }
	// The price rises after every third purchase: 0 to 2 earlier ones give 10, 3 to 5 give 20. The
	// other prices here differ only in the first price and the length of the step.
	static double money_buy_elite_pve_time(double times) { return 10 * std::floor(times / 3 + 1); }
	static double money_buy_pvp_time(double times) { return 10 * std::floor(times / 5 + 1); }
	static double money_more_life_by_times(double times) { return 50 * std::floor(times / 2 + 1); }
	static double money_more_energy_by_times(double times) { return 50 * std::floor(times / 2 + 1); }
	static double shake_money_tree_get_coin(double roleLevel, double timesBefore)
	{
		// Earlier shakes add 1.5 % each of the first amount, without compounding. Level 100 gets
		// 32000 coins at first and 80000 after 100 shakes.
		return std::floor(8000 * (1 + roleLevel * 0.03) * (1 + timesBefore * 0.015));
	}

	// Factors for the drops of the siege.
	static double gcld_fght_drop_prop_count_rate(double roleLevel) { return (roleLevel - 20) * 0.025 + 1; }
	// The factor is 1 at level 20 and 2 at level 60. It isn't limited below, so lower levels get
	// less than 1.
	static double gcld_fght_drop_gem_count_rate(double roleLevel) { return (roleLevel - 20) * 0.025 + 1; }
	static double gcld_fght_drop_coin_count_rate(double roleLevel) { return (roleLevel - 20) * 0.025 + 1; }

	static double guild_member_count(double level) { return 20 + level * 2; }
	// Experience from this level to the next.
	static double guild_level_exp(double level) { return (std::pow(2, level + 2) - 4) * 2000; }
	static double guild_pet_level_exp(double level) { return 100 * level; }
	// Slightly more than doubles with each level: level 1 costs (8 - 4) * 800 = 3200, level 2
	// costs (16 - 4) * 800 = 9600. Level 0 costs nothing.
	static double guild_upgrade_pet_house_wealth_cost(double level) { return (std::pow(2, level + 2) - 4) * 800; }
	static double guild_upgrade_temple_wealth_cost(double level) { return (std::pow(2, level + 2) - 4) * 800; }
	static double guild_upgrade_shop_wealth_cost(double level) { return (std::pow(2, level + 2) - 4) * 400; }
	static double guild_upgrade_temple_skill_contribution_cost(double level)
	{
		return std::floor(level / 10) * 40 + 40;
	}
	// A donation of 1000 coins counts as much as one of 1 gold. The result isn't rounded: 1500
	// coins give 1.5.
	static double guild_donate_coin_contribution_get(double coin) { return coin / 1000; }
	static double guild_donate_coin_exp_get(double coin) { return coin / 1000; }
	static double guild_donate_coin_wealth_get(double coin) { return coin / 1000; }
	static double guild_donate_coin_vitality_get(double coin) { return coin / 1000; }
	static double guild_donate_money_contribution_get(double money) { return money; }
	static double guild_donate_money_exp_get(double money) { return money; }
	static double guild_donate_money_wealth_get(double money) { return money; }
	static double guild_donate_money_vitality_get(double money) { return money; }

	// Costs of the next lingering; `time` counts from 1.
	static double beauty_linger_gift_need(double time) { return std::floor(time / 100 + 1) * 100; }
	// Rises at every hundredth time, together with the gifts: times 1 to 99 need 2000 coins, time
	// 100 needs 4000.
	static double beauty_linger_coin_need(double time) { return std::floor(time / 100 + 1) * 2000; }
	static double beauty_slim_hour_coin_output(double base, double hours, double ratio) { return ratio * base * hours; }
	static double beauty_slim_hour_hero_soul_output(double base, double hours, double ratio)
	{
		return ratio * base * hours;
	}
	// Random.
	static double beauty_slim_hour_money_output(double = 0, double = 0, double = 0)
	{
		// Each call draws anew, so a caller that needs the amount twice must keep the first
		// result.
		return 0.5 + engine::dice().real() * 2;
	}

	// Formulas that only the servers use.
	static double pvp_win_rate(double p, double q) { return 0.5 + (p - q) / 54000; }
	// Lower end of a range whose upper end is gcld_fght_value_range_max. The minimums of 30000 and
	// 33000 keep it from closing for a small p: 50000 with r = 0 would give 20000 to 21950. A p of
	// 100000 gives 40000 to 43900.
	static double gcld_fght_value_range_min(double p, double, double r)
	{
		return std::max(std::floor(p * (r * 0.04 + 0.4)), 30000.0);
	}
	static double gcld_fght_value_range_max(double p, double, double r)
	{
		return std::max(std::floor(p * (r * 0.04 + 0.439)), 33000.0);
	}
	static double hero_awake_coin_required(double p) { return std::pow(p + 1, 4) * 2000; }
	static double hero_awake_shenbing_stone_required(double p) { return std::pow(p + 1, 3) * 10; }
	// Is 0 for a p of 2 and negative below it; 5 gives 60.
	static double hero_reborn_money(double p) { return (p - 2) * 20; }
	static double hero_sell_coin(double p, double q) { return 500 + p * 250 + q; }
	static double hero_offer_exp(double p, double q) { return (p - 1 + q) * 2; }
	static double equip_decompose_enchant_stone_get(double p, double q)
	{
		// The second factor is the same as in equip_enchant_stone_required. With p = 5 and q = 30
		// the result is 4 * 2 + 3 + 1 = 12; with a p of 1 or less only the 4 remain.
		return std::max(p - 1, 0.0) * std::max(q / 10 - 1, 1.0) + q / 10 + 1;
	}
	static double equip_star_coin_required(double p, double q, double r) { return p * 10000 * q * r; }
	static double equip_star_stone_required(double = 0, double = 0, double = 0) { return 1; }
	static double equip_star_rate(double = 0, double = 0, double = 0) { return 0.2; }
	static double equip_star_lucky_required(double = 0, double = 0, double = 0) { return 100; }
	static double equip_star_lucky_fail_add(double = 0, double = 0, double = 0) { return 1; }
	static double equip_sell_coin(double p) { return 500 + p * 250; }
	static double wear_sell_coin_get(double p, double q) { return 8 * std::floor(p / 10 + 1) * q; }
	static double cimelia_melting_rate_to_next_step_coin(double = 0) { return 0.5; }
	// Doubles with each step, from 0.01 at 1 to 0.64 at 7. It exceeds 1 from 8 on.
	static double getRateOfFragmentByStep(double p) { return 0.01 * std::pow(2, p - 1); }
	static double getRateOfFragmentByMoneyCimelia(double = 0) { return 1; }
	static double elite_pve_buy_time(double = 0) { return 1; }
	static double guild_pet_max_level(double p) { return p * 10 / 2 + 5; }
	static double guild_boss_reward(double p, double q, double r)
	{
		// What q has beyond 100000 * r adds nothing. The 50000 give a reward of about 5200 even if
		// p and q are 0, and the exponent below 1 lets it grow ever more slowly.
		return std::floor(std::pow(std::min(q, 100000 * r) + 50000, 0.45) * 40 * (1 + p * 0.03));
	}
};
